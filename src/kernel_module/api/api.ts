import { $ajax } from '../tools/ajax'

/** A record `header` among the data becomes headers of the call. */
export const postAction = <T = unknown>(
  url: string,
  data?: object,
  noLoading?: boolean,
  isTokenValid?: boolean,
) => $ajax.post<T>({ url, data, noLoading, isTokenValid })

export const postJson = <T = unknown>(
  url: string,
  data?: object,
  noLoading?: boolean,
  isTokenValid?: boolean,
) => $ajax.postJson<T>({ url, data, noLoading, isTokenValid })

export const getAction = <T = unknown>(url: string, data?: object, noLoading?: boolean) =>
  $ajax.get<T>({ url, data, noLoading })

/** A document of the static host, by its full address. */
export const getOss = <T = unknown>(url: string) => $ajax.getOss<T>({ url })

/** Brings a file to the device, by its full address. */
export const downOss = (url: string) => $ajax.downOss({ url })
