import { extname } from 'node:path';

export interface MediaType {
  type: string;
  /** Ending of the stored file's name. */
  ending: string;
  /** A picture, sound, video or PDF: browsers may show it. Everything else is only downloaded. */
  shown: boolean;
}

const shown = (type: string, ending: string): MediaType => ({ type, ending, shown: true });

const OFFICE = 'application/vnd.openxmlformats-officedocument';
/** What lies in a container that many formats share is told apart by the name; none of it is ever shown. */
const IN_ZIP: Readonly<Record<string, string>> = {
  '.docx': `${OFFICE}.wordprocessingml.document`,
  '.xlsx': `${OFFICE}.spreadsheetml.sheet`,
  '.pptx': `${OFFICE}.presentationml.presentation`,
  '.apk': 'application/vnd.android.package-archive',
};
const IN_OLE: Readonly<Record<string, string>> = {
  '.doc': 'application/msword',
  '.xls': 'application/vnd.ms-excel',
  '.ppt': 'application/vnd.ms-powerpoint',
};

function container(types: Readonly<Record<string, string>>, name: string, other: [type: string, ending: string]): MediaType {
  const ending = extname(name).toLowerCase();
  const type = types[ending];
  return type ? { type, ending, shown: false } : { type: other[0], ending: other[1], shown: false };
}

/** ISO media files say in four letters what they are. */
function isoMedia(brand: string): MediaType {
  if (brand === 'avif') return shown('image/avif', '.avif');
  if (/^(hei|mif)/.test(brand)) return shown('image/heic', '.heic');
  if (brand === 'M4A ') return shown('audio/mp4', '.m4a');
  return brand === 'qt  ' ? shown('video/quicktime', '.mov') : shown('video/mp4', '.mp4');
}

/** What a file is, by its first bytes: names and what browsers say about them can be anything. */
export function mediaTypeOf(head: Buffer, name = ''): MediaType {
  const at = (start: number, text: string): boolean => head.toString('latin1', start, start + text.length) === text;
  if (at(0, '\xff\xd8\xff')) return shown('image/jpeg', '.jpg');
  if (at(0, '\x89PNG\r\n')) return shown('image/png', '.png');
  if (at(0, 'GIF8')) return shown('image/gif', '.gif');
  if (at(0, 'RIFF') && at(8, 'WEBP')) return shown('image/webp', '.webp');
  if (at(0, 'RIFF') && at(8, 'WAVE')) return shown('audio/wav', '.wav');
  if (at(0, '%PDF-')) return shown('application/pdf', '.pdf');
  if (at(4, 'ftyp')) return isoMedia(head.toString('latin1', 8, 12));
  // The same container for voice notes and videos: only a video has a track of that kind.
  if (at(0, '\x1aE\xdf\xa3'))
    return /V_(VP|AV1|MPEG)/.test(head.toString('latin1')) ? shown('video/webm', '.webm') : shown('audio/webm', '.weba');
  if (at(0, 'OggS')) return shown('audio/ogg', '.ogg');
  if (at(0, '\xff\xf1') || at(0, '\xff\xf9')) return shown('audio/aac', '.aac');
  if (at(0, 'ID3') || (head[0] === 0xff && ((head[1] ?? 0) & 0xe0) === 0xe0)) return shown('audio/mpeg', '.mp3');
  if (at(0, 'PK\x03\x04')) return container(IN_ZIP, name, ['application/zip', '.zip']);
  if (at(0, '\xd0\xcf\x11\xe0')) return container(IN_OLE, name, ['application/octet-stream', '.bin']);
  if (head.length && !head.includes(0)) return container({ '.csv': 'text/csv' }, name, ['text/plain', '.txt']);
  return { type: 'application/octet-stream', ending: '.bin', shown: false };
}
