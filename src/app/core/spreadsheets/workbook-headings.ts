import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate';

/* The library writes no looks, so that the row of titles gets its own in the finished file. */

/** Small enough for the long words above narrow columns. */
const FONT = '<font><b/><sz val="10"/><color theme="1"/><name val="Calibri"/><family val="2"/><scheme val="minor"/></font>';
const FILL = '<fill><patternFill patternType="solid"><fgColor rgb="FFE2E8F0"/><bgColor indexed="64"/></patternFill></fill>';
/** A title longer than its column goes on below. */
const ALIGNMENT = '<alignment vertical="center" wrapText="1"/>';

/** Adds one entry to a counted list of the styles, and gives its place there. */
function added(styles: string, list: string, entry: (place: number) => string): { styles: string; place: number } {
  let place = 0;
  const changed = styles.replace(new RegExp(`<${list} count="(\\d+)">(.*?)</${list}>`, 's'), (_, count: string, entries: string) => {
    place = Number(count);
    return `<${list} count="${place + 1}">${entries}${entry(place)}</${list}>`;
  });
  return { styles: changed, place };
}

/** The file with its rows of titles in bold and fixed, by their number on each sheet; 0 where there is none. */
export function withHeadings(workbook: ArrayBuffer, rows: readonly number[]): ArrayBuffer {
  const files = unzipSync(new Uint8Array(workbook));
  const change = (name: string, edit: (text: string) => string): void => {
    const file = files[name];
    if (file) files[name] = strToU8(edit(strFromU8(file)));
  };
  let style = 0;
  change('xl/styles.xml', (text) => {
    const font = added(text, 'fonts', () => FONT);
    const fill = added(font.styles, 'fills', () => FILL);
    const look = `fontId="${font.place}" fillId="${fill.place}" borderId="0" xfId="0" applyFont="1" applyFill="1" applyAlignment="1"`;
    const cell = added(fill.styles, 'cellXfs', () => `<xf numFmtId="0" ${look}>${ALIGNMENT}</xf>`);
    style = cell.place;
    return cell.styles;
  });
  rows.forEach((row, index) => {
    if (!row) return;
    const pane = `<pane ySplit="${row}" topLeftCell="A${row + 1}" activePane="bottomLeft" state="frozen"/>`;
    change(`xl/worksheets/sheet${index + 1}.xml`, (text) => {
      const start = text.indexOf(`<row r="${row}"`);
      const end = text.indexOf('</row>', start);
      if (start < 0 || end < 0) return text;
      // A day among the titles keeps its own look, or it would read as a number.
      const titles = text.slice(start, end).replace(/<c (?![^>]* s=")/g, `<c s="${style}" `);
      const before = text.slice(0, start).replace(/<sheetView ([^>]*)\/>/, `<sheetView $1>${pane}</sheetView>`);
      return before + titles + text.slice(end);
    });
  });
  return zipSync(files).slice().buffer;
}
