/*
 * Pins how asSent flattens a text: CRLF and a lone LF each give one marker, a tab one blank.
 */
import { expect, test } from 'vitest'
import { asSent } from './line-breaks'

test('line breaks travel as markers, and blanks stay blanks', () => {
  expect(asSent('Q3 目标\r\n\t一\n二')).toBe('Q3 目标#123000# 一#123000#二')
})
