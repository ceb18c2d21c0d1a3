/*
 * Merges the attendance operations into one table by code; of equal codes, the later spread wins.
 */
import { board } from './board'
import { categories } from './categories'
import { clockIns } from './clock-ins'
import { attendanceDays } from './days'
import { explanations } from './explanations'
import { places } from './places'

export const kqqdx = { ...clockIns, ...attendanceDays, ...places, ...board, ...categories, ...explanations }
