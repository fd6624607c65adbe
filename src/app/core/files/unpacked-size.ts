/** More than any workbook or document of the office becomes, and about as much as a tab of the browser can hold. */
const LARGEST = 500 * 2 ** 20;

const END = 0x06054b50;
const LONGEST_END = 22 + 0xffff;
const ENTRY = 0x02014b50;

/**
 * Fails for a packed file (.xlsx, .docx) that would become too large to be read: a few kilobytes can swell to gigabytes,
 * and take the whole page with them. The file itself lists what is in it, and how large that is.
 */
export function checkUnpackedSize(file: ArrayBuffer): void {
  const view = new DataView(file);
  const { byteLength } = view;
  let end = byteLength - 22;
  while (end >= Math.max(0, byteLength - LONGEST_END) && view.getUint32(end, true) !== END) end--;
  if (end < Math.max(0, byteLength - LONGEST_END)) return;
  let size = 0;
  let at = view.getUint32(end + 16, true);
  while (at + 46 <= byteLength && view.getUint32(at, true) === ENTRY) {
    size += view.getUint32(at + 24, true);
    at += 46 + view.getUint16(at + 28, true) + view.getUint16(at + 30, true) + view.getUint16(at + 32, true);
  }
  if (size > LARGEST) throw new Error(`The file would take ${size} bytes`);
}
