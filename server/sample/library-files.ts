// Files for the sample's libraries.

import { strToU8, zipSync } from 'fflate'

/** An A4 PDF. Each page is its drawing commands, which may use the font /F, and the picture /Im where there is one. */
export function pdfOf(pages: string[], picture?: { entries: string; hex: string }): Buffer {
  const stream = (entries: string, content: string) =>
    `<< ${entries} /Length ${content.length} >>\nstream\n${content}\nendstream`
  const first = 7
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map((_, page) => `${first + 2 * page} 0 R`).join(' ')}] >>`,
    // Named and not embedded, as in many a Chinese document.
    '<< /Type /Font /Subtype /Type0 /BaseFont /STSong-Light /Encoding /UniGB-UCS2-H /DescendantFonts [4 0 R] >>',
    `<< /Type /Font /Subtype /CIDFontType0 /BaseFont /STSong-Light /FontDescriptor 5 0 R /W [1 95 500]
      /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) /Supplement 2 >> >>`,
    `<< /Type /FontDescriptor /FontName /STSong-Light /Flags 6 /FontBBox [0 -200 1000 900] /ItalicAngle 0
      /Ascent 880 /Descent -120 /CapHeight 880 /StemV 90 >>`,
    picture ? stream(`/Subtype /Image ${picture.entries}`, `${picture.hex}>`) : 'null',
    ...pages.flatMap((commands, page) => [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents ${first + 2 * page + 1} 0 R
        /Resources << /Font << /F 3 0 R >> ${picture ? '/XObject << /Im 6 0 R >>' : ''} >> >>`,
      stream('', commands),
    ]),
  ]

  let pdf = '%PDF-1.4\n'
  let places = '0000000000 65535 f \n'
  for (const [index, object] of objects.entries()) {
    places += `${String(pdf.length).padStart(10, '0')} 00000 n \n`
    pdf += `${index + 1} 0 obj\n${object}\nendobj\n`
  }
  const size = objects.length + 1
  return Buffer.from(
    `${pdf}xref\n0 ${size}\n${places}trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${pdf.length}\n%%EOF\n`,
  )
}

/** A PDF of Chinese text: on each page a heading, then its paragraphs. */
export function chinesePdf(pages: string[][]): Buffer {
  const line = (text: string, size: number, x: number, y: number) =>
    `BT /F ${size} Tf ${x} ${y} Td <${Buffer.from(text, 'utf16le').swap16().toString('hex')}> Tj ET`
  return pdfOf(
    pages.map(([heading, ...paragraphs]) =>
      [
        line(heading, 24, 297 - 12 * heading.length, 740),
        ...paragraphs
          .flatMap((text) => text.match(/.{1,28}[，。；、]?/g)!)
          .map((text, row) => line(text, 16, 68, 680 - 34 * row)),
      ].join('\n'),
    ),
  )
}

/** A Word document of plain paragraphs. */
export function wordDocument(paragraphs: string[]): Uint8Array {
  const schemas = 'http://schemas.openxmlformats.org'
  return zipSync({
    '[Content_Types].xml': strToU8(
      `<Types xmlns="${schemas}/package/2006/content-types">
        <Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>
        <Override PartName="/word/document.xml"
          ContentType="application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml"/>
      </Types>`,
    ),
    '_rels/.rels': strToU8(
      `<Relationships xmlns="${schemas}/package/2006/relationships">
        <Relationship Id="r1" Type="${schemas}/officeDocument/2006/relationships/officeDocument" Target="word/document.xml"/>
      </Relationships>`,
    ),
    'word/document.xml': strToU8(
      `<w:document xmlns:w="${schemas}/wordprocessingml/2006/main">
        <w:body>${paragraphs.map((text) => `<w:p><w:r><w:t>${text}</w:t></w:r></w:p>`).join('')}</w:body>
      </w:document>`,
    ),
  })
}

/** The plan of an office floor, as SVG: rooms on both sides of a corridor. */
export function floorPlan(rooms: string[]): string {
  const drawn = rooms.map((name, index) => {
    const [x, y] = [20 + 190 * Math.floor(index / 2), index % 2 ? 260 : 20]
    return `<rect x="${x}" y="${y}" width="190" height="160" fill="#e8f5fe" stroke="#0a6fb8" stroke-width="3"/>
      <text x="${x + 95}" y="${y + 88}">${name}</text>`
  })
  const width = 40 + 190 * Math.ceil(rooms.length / 2)
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} 440" font-size="24" text-anchor="middle">
    ${drawn.join('')}<text x="${width / 2}" y="228" fill="#12803a">← 安全出口 →</text>
  </svg>`
}

/** The files of a folder, by their names */
export type Files = Record<string, string | Uint8Array>
