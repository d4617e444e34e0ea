/*
 * Builds WAV and PDF files in memory, byte by byte, without a media library. Both functions depend
 * only on the name they get, so a repeated request gives the same bytes, and both formats store
 * lengths or positions that must match the content exactly.
 */
import { hash } from '../lib/hash'

const RATE = 8000

/** A short melody that depends on the name. The name can end with the length in seconds, such as "-12s". */
export function soundFile(name: string): Buffer {
  const scale = [262, 294, 330, 392, 440, 523]
  const seconds = Number(/-(\d+)s$/.exec(name)?.[1] ?? 40)
  // Each note lasts half a second, so "-12s" gives 24 notes of 4000 samples, or 96,000 bytes after
  // the header of 44.
  const notes = Array.from({ length: seconds * 2 }, (_, at) => scale[hash(`${name}${at}`, scale.length)])
  const length = Math.round(RATE * 0.5)
  // In 8-bit sound 128 is silence, not 0.
  const sound = Buffer.alloc(44 + notes.length * length, 128)
  sound.write('RIFF', 0)
  sound.writeUInt32LE(sound.length - 8, 4)
  sound.write('WAVEfmt ', 8)
  sound.writeUInt32LE(16, 16)
  sound.writeUInt16LE(1, 20)
  sound.writeUInt16LE(1, 22)
  sound.writeUInt32LE(RATE, 24)
  sound.writeUInt32LE(RATE, 28)
  sound.writeUInt16LE(1, 32)
  sound.writeUInt16LE(8, 34)
  sound.write('data', 36)
  sound.writeUInt32LE(sound.length - 44, 40)
  notes.forEach((pitch, at) => {
    for (let tick = 0; tick < length; tick++) {
      // Fades in over 80 samples, because a sudden start would click, and falls to about 5% by the
      // end.
      const fade = Math.exp((-3 * tick) / length) * Math.min(1, tick / 80)
      sound[44 + at * length + tick] =
        128 + Math.round(50 * fade * Math.sin((2 * Math.PI * pitch * tick) / RATE))
    }
  })
  return sound
}

/** A PDF with one page that shows the title, in a Chinese font of the reader's device. */
export function pdfFile(name: string): Buffer {
  // The font's encoding expects the high byte first, hence the swap. Hex digits also keep `file`
  // pure ASCII.
  const hex = (text: string) => `<${Buffer.from(text, 'utf16le').swap16().toString('hex')}>`
  const rows = [name, '这是一份演示讲义。', '真实环境中，这里是老师上传的文件。']
  const page = rows
    .map((row, at) => `BT /F1 ${at ? 14 : 24} Tf 60 ${760 - at * 40} Td ${hex(row)} Tj ET`)
    .join('\n')
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${page.length}>>\nstream\n${page}\nendstream`,
    '<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/UniGB-UCS2-H/DescendantFonts[6 0 R]>>',
    '<</Type/Font/Subtype/CIDFontType0/BaseFont/STSong-Light/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 4>>/FontDescriptor 7 0 R/DW 1000>>',
    '<</Type/FontDescriptor/FontName/STSong-Light/Flags 4/FontBBox[0 -200 1000 900]/ItalicAngle 0/Ascent 880/Descent -120/CapHeight 880/StemV 80>>',
  ]
  let file = '%PDF-1.4\n'
  // Positions count characters, which equal bytes only while `file` has no character beyond
  // Latin-1.
  const places = objects.map((object, at) => {
    const start = file.length
    file += `${at + 1} 0 obj\n${object}\nendobj\n`
    return start
  })
  // Each entry must be exactly 20 bytes long, including the space before the line break.
  const table = places.map((start) => `${String(start).padStart(10, '0')} 00000 n \n`).join('')
  file += `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${table}trailer\n<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`
  return Buffer.from(file, 'latin1')
}
