/** Small documents for office programs. */
import { crc32 } from 'node:zlib'

type Entry = [name: string, content: string]

/**
 * Writes each value in the given number of bytes, lowest byte first, as ZIP requires.
 */
const numbers = (...fields: [size: 2 | 4, value: number][]) =>
  Buffer.concat(
    fields.map(([size, value]) => {
      const field = Buffer.alloc(size)
      field.writeUIntLE(value, 0, size)
      return field
    }),
  )

/** A ZIP archive without compression. */
function archive(entries: Entry[]): Buffer {
  // Counts the bytes of the files written so far, so it is where the next file will start.
  let place = 0
  const files: Buffer[] = []
  const directory: Buffer[] = []
  for (const [name, content] of entries) {
    const label = Buffer.from(name)
    const data = Buffer.from(content)
    // These fields stand in the same order in a file's own header and in the directory, so they
    // are built once. Both sizes are equal because nothing is compressed, and they count bytes,
    // not characters.
    const facts = numbers(
      [2, 20],
      [2, 0],
      [2, 0],
      [4, 0x5a21_0000],
      [4, crc32(data)],
      [4, data.length],
      [4, data.length],
      [2, label.length],
      [2, 0],
    )
    const file = Buffer.concat([Buffer.from('PK\x03\x04'), facts, label, data])
    // Must use `place` before it grows. The first entry starts at 0, and the second at 49 plus the
    // first one's content: 30 bytes of header and 19 of name.
    const rest = numbers([2, 0], [2, 0], [2, 0], [4, 0], [4, place])
    directory.push(Buffer.concat([Buffer.from('PK\x01\x02'), numbers([2, 20]), facts, rest, label]))
    files.push(file)
    place += file.length
  }
  const list = Buffer.concat(directory)
  const count = entries.length
  // After the loop, `place` is the length of all files together and so the start of the directory.
  const end = numbers([2, 0], [2, 0], [2, count], [2, count], [4, list.length], [4, place], [2, 0])
  return Buffer.concat([...files, list, Buffer.from('PK\x05\x06'), end])
}

const XML = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>'
const OFFICE = 'http://schemas.openxmlformats.org'
/**
 * Needed because a name with `<` or `&` would break the XML: "a<b" becomes "a&#60;b".
 */
const plain = (text: string) => text.replace(/[<&]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** Adds the parts that every such document needs: the content types and a link to the main part. */
const packed = (main: string, kinds: [part: string, kind: string][], parts: Entry[]) =>
  archive([
    [
      '[Content_Types].xml',
      `${XML}<Types xmlns="${OFFICE}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>${kinds
        .map(
          ([part, kind]) =>
            `<Override PartName="/${part}" ContentType="application/vnd.openxmlformats-officedocument.${kind}+xml"/>`,
        )
        .join('')}</Types>`,
    ],
    ['_rels/.rels', relations('officeDocument', main)],
    ...parts,
  ])

/**
 * The id is fixed, so a part can have only one link. The workbook below refers to its sheet by
 * this `rId1`.
 */
const relations = (kind: string, target: string) =>
  `${XML}<Relationships xmlns="${OFFICE}/package/2006/relationships"><Relationship Id="rId1" Type="${OFFICE}/officeDocument/2006/relationships/${kind}" Target="${target}"/></Relationships>`

const lines = (name: string) => [name, '这是一份演示资料。', '真实环境中，这里是学校上传的文件。']

export const wordFile = (name: string) =>
  packed(
    'word/document.xml',
    [['word/document.xml', 'wordprocessingml.document.main']],
    [
      [
        'word/document.xml',
        `${XML}<w:document xmlns:w="${OFFICE}/wordprocessingml/2006/main"><w:body>${lines(name)
          .map((line) => `<w:p><w:r><w:t>${plain(line)}</w:t></w:r></w:p>`)
          .join('')}</w:body></w:document>`,
      ],
    ],
  )

/**
 * A reader goes from the workbook to the sheet through the `.rels` part, whose target is relative
 * to the folder `xl`. Each part's path must be the same in the list of kinds and in the entries.
 */
export const sheetFile = (name: string) =>
  packed(
    'xl/workbook.xml',
    [
      ['xl/workbook.xml', 'spreadsheetml.sheet.main'],
      ['xl/worksheets/sheet1.xml', 'spreadsheetml.worksheet'],
    ],
    [
      [
        'xl/workbook.xml',
        `${XML}<workbook xmlns="${OFFICE}/spreadsheetml/2006/main" xmlns:r="${OFFICE}/officeDocument/2006/relationships"><sheets><sheet name="资料" sheetId="1" r:id="rId1"/></sheets></workbook>`,
      ],
      ['xl/_rels/workbook.xml.rels', relations('worksheet', 'worksheets/sheet1.xml')],
      [
        'xl/worksheets/sheet1.xml',
        `${XML}<worksheet xmlns="${OFFICE}/spreadsheetml/2006/main"><sheetData>${lines(name)
          .map(
            (line, at) =>
              `<row r="${at + 1}"><c r="A${at + 1}" t="inlineStr"><is><t>${plain(line)}</t></is></c></row>`,
          )
          .join('')}</sheetData></worksheet>`,
      ],
    ],
  )
