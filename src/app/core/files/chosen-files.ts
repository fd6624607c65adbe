/**
 * The files of a choice, a drop or a paste. The browser's own handling ends here: a dropped file isn't
 * opened in place of the console, and the same file can be chosen again. A paste without files stays a paste.
 */
export function chosenFiles(event: Event): File[] {
  if (event.target instanceof HTMLInputElement && event.target.type === 'file') {
    const files = Array.from(event.target.files ?? []);
    event.target.value = '';
    return files;
  }
  const { dataTransfer, clipboardData } = event as Partial<DragEvent & ClipboardEvent>;
  const files = Array.from((dataTransfer ?? clipboardData)?.files ?? []);
  if (dataTransfer || files.length) event.preventDefault();
  return files;
}
