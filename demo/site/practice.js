// Multiple-choice exercises. After the last one, the page reports to the demo backend.
const main = document.querySelector('main')
/**
 * Spread into an array because finish() and the click handler need filter() and every().
 */
const questions = [...main.querySelectorAll('article')]
const result = document.querySelector('.result')

/**
 * The click handler calls this when the last open question gets its answer. Its guard rejects
 * later clicks, so the report is sent once.
 */
async function finish() {
  const right = questions.filter((question) => question.querySelector('.chosen.right')).length
  // Awaited before the score is written, so a rejected request ends in the handler's network
  // message instead of the score.
  if (main.dataset.told) await fetch(main.dataset.told, { method: 'POST' })
  result.textContent = `全部答完，答对 ${right} 题，共 ${questions.length} 题`
}

main.addEventListener('click', ({ target }) => {
  const option = target.closest('button')
  const question = option?.closest('article')
  if (!question || question.querySelector('.chosen')) return
  option.classList.add('chosen')
  for (const one of question.querySelectorAll('button')) {
    one.disabled = true
    // The correct option gets `right` even if another was chosen, so `.chosen.right` in finish()
    // needs both classes on one button.
    one.classList.toggle('right', one.value === question.dataset.answer)
  }
  question.querySelector('.why').hidden = false
  if (questions.every((one) => one.querySelector('.chosen'))) {
    finish().catch(() => (result.textContent = '没有网络，成绩还没有保存'))
  }
})
