import { webAddress } from '@core/files/stored-file';

/** Leaves a stored file to the browser, which saves it or shows it in a tab of its own. */
export function followAsDownload(url: string | null | undefined, name: string): void {
  const address = webAddress(url);
  if (!address) return;
  const link = document.createElement('a');
  Object.assign(link, { href: address, download: name, target: '_blank', rel: 'noopener noreferrer' });
  link.click();
}
