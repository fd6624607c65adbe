/** A one-page PDF with some lines of plain text, for when making a real one would keep people waiting at each start. */
export function samplePdf(title: string, ...lines: readonly string[]): Uint8Array {
  // Unescaped, a backslash or parenthesis would garble the PDF string. The long dash has no
  // Latin-1 byte, so it goes in as octal 227, its WinAnsi code.
  const typed = (text: string): string => text.replace(/[\\()]/g, '\\$&').replaceAll('—', '\\227');
  const content = [
    `BT /F1 18 Tf 72 700 Td (${typed(title)}) Tj /F1 11 Tf 18 TL 0 -14 Td`,
    ...lines.map((line) => `T* (${typed(line)}) Tj`),
    'ET',
  ].join('\n');
  // The place in this list, from 1, is the object number: `4 0 R` means the content stream, so
  // reordering breaks the references.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 612 792] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
  ];
  let file = '%PDF-1.4\n';
  const places = objects.map((object, index) => {
    // Characters count as bytes here, because the file is written as Latin-1.
    const place = file.length;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return place;
  });
  const table = file.length;
  // Each entry must take exactly 20 bytes, hence the padding and the blank before the line break.
  file += `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${places.map((place) => `${String(place).padStart(10, '0')} 00000 n \n`).join('')}`;
  return Buffer.from(`${file}trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${table}\n%%EOF\n`, 'latin1');
}
