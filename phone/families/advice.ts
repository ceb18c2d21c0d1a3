/** Return advice travels on one line: line breaks become "。", other white space one blank each. */
export const onOneLine = (text: string) => text.replace(/\r\n|\n/g, '。').replace(/\s/g, ' ')
