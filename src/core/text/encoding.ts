// In which letters a plain text file is written: those of customers and suppliers do not say it.

/**
 * The encoding of a text file, by the name that a `TextDecoder` knows. Excel saves CSV in that of a Russian Windows.
 */
export function encodingOf(bytes: Uint8Array): 'utf-8' | 'utf-16le' | 'utf-16be' | 'windows-1251' {
  const [first, second] = bytes;
  if (first === 0xff && second === 0xfe) return 'utf-16le';
  if (first === 0xfe && second === 0xff) return 'utf-16be';
  return isUtf8(bytes) ? 'utf-8' : 'windows-1251';
}

/**
 * Whether the bytes are UTF-8: every letter begins with a byte that says how many follow it, and those are marked as
 * such.
 */
function isUtf8(bytes: Uint8Array): boolean {
  let left = 0;
  for (const byte of bytes) {
    const isFollowing = byte >> 6 === 0b10;
    if (isFollowing !== left > 0) return false;
    if (isFollowing) left -= 1;
    else if (byte >= 0x80) {
      left = Math.clz32(~(byte << 24)) - 1;
      if (left > 3 || byte < 0xc2) return false; // a letter that one byte would do for
    }
  }
  return left === 0;
}
