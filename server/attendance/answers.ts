/*
 * Merges the answers of the attendance modules into one object; if two shared a name, the later
 * spread would win.
 */
import { boardAnswers } from './board'
import { categoryAnswers } from './categories'
import { clockInAnswers } from './clock-ins'
import { dayAnswers } from './days'
import { explanationAnswers } from './explanations'
import { placeAnswers } from './places'

export const attendance = {
  ...clockInAnswers,
  ...dayAnswers,
  ...placeAnswers,
  ...boardAnswers,
  ...categoryAnswers,
  ...explanationAnswers,
}
