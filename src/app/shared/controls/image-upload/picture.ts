/** The picture in a file, or nothing when the browser finds none in it. */
export async function readPicture(file: Blob): Promise<HTMLImageElement | null> {
  const url = URL.createObjectURL(file);
  const image = new Image();
  image.src = url;
  try {
    await image.decode();
    return image.naturalWidth ? image : null;
  } catch {
    return null;
  } finally {
    URL.revokeObjectURL(url);
  }
}

/** The picture has a pixel that isn't opaque. Looked for on a small copy, in the formats that can have one. */
export function detectAlpha(image: HTMLImageElement, type: string): boolean {
  if (!['image/png', 'image/webp'].includes(type.toLowerCase())) return false;
  const { naturalWidth, naturalHeight } = image;
  const factor = Math.min(1, 256 / Math.max(naturalWidth, naturalHeight));
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.round(naturalWidth * factor));
  canvas.height = Math.max(1, Math.round(naturalHeight * factor));
  const context = canvas.getContext('2d');
  if (!context) return false;
  context.drawImage(image, 0, 0, canvas.width, canvas.height);
  const { data } = context.getImageData(0, 0, canvas.width, canvas.height);
  for (let alpha = 3; alpha < data.length; alpha += 4) if ((data[alpha] ?? 255) < 255) return true;
  return false;
}

/**
 * The picture as the cropper gets it: extended to the shape of the frame, so that the frame can hold all of
 * it, and of a size that can be handled: cameras make more of it than a cropper can move, icons less than
 * fingers can grasp.
 */
export function extended(image: HTMLImageElement, aspect: number, alpha: boolean): Promise<File | null> {
  const width = Math.max(image.naturalWidth, image.naturalHeight * aspect);
  const longer = Math.max(width, width / aspect);
  const factor = Math.min(2048, Math.max(1024, longer)) / longer;
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(width * factor);
  canvas.height = Math.round((width * factor) / aspect);
  const context = canvas.getContext('2d');
  if (!context) return Promise.resolve(null);
  if (!alpha) {
    context.fillStyle = '#ffffff';
    context.fillRect(0, 0, canvas.width, canvas.height);
  }
  const size = { width: image.naturalWidth * factor, height: image.naturalHeight * factor };
  context.imageSmoothingQuality = 'high';
  context.drawImage(image, (canvas.width - size.width) / 2, (canvas.height - size.height) / 2, size.width, size.height);
  return new Promise((resolve) => {
    const done = (blob: Blob | null): void => {
      resolve(blob && new File([blob], 'photo', { type: blob.type }));
    };
    canvas.toBlob(done, alpha ? 'image/png' : 'image/jpeg', 0.95);
  });
}
