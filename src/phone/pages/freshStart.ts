const isServed = () =>
  fetch(location.pathname, { cache: 'no-store' }).then(
    ({ ok }) => ok,
    () => false,
  )

/**
 * For code that did not come a second time either. A newer build has other files, and some browsers never ask again
 * for one that failed. A fresh start does, and finds the same pages.
 */
export async function startAfresh(): Promise<void> {
  if (await isServed()) location.reload()
}
