import { translate } from '../kit/texts/translate.ts';

/** A logo keeps its transparent ground as PNG; a photo as JPEG goes into a PDF as it is. */
export type PictureType = 'image/png' | 'image/jpeg';

const JPEG_QUALITY = 0.85;

/**
 * Gives the way from a file to a data URL of a picture that is not longer than `longest` pixels; nothing, and the
 * reason to `setError`, when the file is none.
 */
export function imageUploader(setError: (error: string | undefined) => void) {
  return async (file: File, longest: number, type: PictureType): Promise<string | undefined> => {
    if (!file.type.startsWith('image/')) {
      setError(translate('company.notImage'));
      return undefined;
    }
    setError(undefined);
    const address = URL.createObjectURL(file);
    try {
      return await drawn(address, file.type === 'image/svg+xml', longest, type);
    } catch {
      setError(translate('company.badImage'));
      return undefined;
    } finally {
      URL.revokeObjectURL(address);
    }
  };
}

async function drawn(
  address: string,
  isVector: boolean,
  longest: number,
  type: PictureType,
): Promise<string> {
  const image = new Image();
  image.src = address;
  await image.decode();
  const { naturalWidth, naturalHeight } = image;
  const fit = longest / Math.max(naturalWidth, naturalHeight);
  // A drawing has no pixels to lose: one without a size of its own counts as 300 of them.
  const scale = isVector ? fit : Math.min(1, fit);
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.round(naturalWidth * scale));
  canvas.height = Math.max(1, Math.round(naturalHeight * scale));
  const brush = canvas.getContext('2d')!;
  if (type === 'image/jpeg') {
    brush.fillStyle = '#fff';
    brush.fillRect(0, 0, canvas.width, canvas.height);
  }
  brush.drawImage(image, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL(type, JPEG_QUALITY);
}
