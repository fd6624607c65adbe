export interface ReduceHow {
  /** Pixels of the longer side, at most. */
  side?: number;
  /** From 0 to 1. */
  quality?: number;
}

type Picture = ImageBitmap | VideoFrame;

/** The picture's own size, before its turn by the camera's mark is taken into account nowhere else. */
const sizeOf = (picture: Picture): [width: number, height: number] =>
  picture instanceof ImageBitmap ? [picture.width, picture.height] : [picture.displayWidth, picture.displayHeight];

/** A photo as a small upright JPEG, without what the camera notes in it. What the browser can't read rejects. */
export async function reducePhoto(photo: Blob, { side = 1280, quality = 0.78 }: ReduceHow = {}): Promise<Blob> {
  const picture = await read(photo, side);
  try {
    const [width, height] = sizeOf(picture);
    const scale = Math.min(1, side / Math.max(width, height));
    const canvas = new OffscreenCanvas(Math.max(1, Math.round(width * scale)), Math.max(1, Math.round(height * scale)));
    const brush = canvas.getContext('2d');
    if (!brush) throw new Error('The browser gives no canvas');
    // What is transparent becomes white, not black.
    brush.fillStyle = '#fff';
    brush.fillRect(0, 0, canvas.width, canvas.height);
    brush.imageSmoothingQuality = 'high';
    brush.drawImage(picture, 0, 0, canvas.width, canvas.height);
    return await canvas.convertToBlob({ type: 'image/jpeg', quality });
  } finally {
    picture.close();
  }
}

/** The same as a data address, for records that carry their photos along. */
export async function photoAsDataUrl(photo: Blob, how?: ReduceHow): Promise<string> {
  const small = await reducePhoto(photo, how);
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => {
      resolve(reader.result as string);
    };
    reader.onerror = () => {
      reject(reader.error ?? new Error('The photo could not be read'));
    };
    reader.readAsDataURL(small);
  });
}

/** A phone's photo unpacked whole takes 260 MB; where the browser can, it is unpacked at a fraction of its size. */
async function read(photo: Blob, side: number): Promise<Picture> {
  if (typeof ImageDecoder !== 'undefined' && photo.type === 'image/jpeg') {
    try {
      // It answers with at most the asked size, so twice the wanted one leaves enough.
      const decoder = new ImageDecoder({
        data: await photo.arrayBuffer(),
        type: photo.type,
        desiredWidth: 2 * side,
        desiredHeight: 2 * side,
      });
      try {
        return (await decoder.decode()).image;
      } finally {
        decoder.close();
      }
    } catch {
      // A PNG that is called .jpg, for one: the browser finds out by itself.
    }
  }
  return createImageBitmap(photo);
}
