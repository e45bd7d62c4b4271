/*
 * Shows what is gathered for the next question above the field: the draft's files, the words still
 * being dictated and the last error. The files are read from the shared draft, and removing one
 * writes a shorter list back to it.
 */
import { fmtSize } from '../../core/text/numbers.ts';
import { IconButton } from '../kit/Button.tsx';
import { tip } from '../kit/tip.ts';
import styles from './Assistant.module.css';
import { changeDraft, useDraft } from './draft.ts';

export interface PendingFilesProps {
  /** Dictated words that are not final yet. */
  interim: string;
  /** What went wrong with a file or with the dictation. */
  error: string | undefined;
}

/** What will go with the question. */
export function PendingFiles({ interim, error }: PendingFilesProps) {
  const { files } = useDraft();
  // With nothing to show there is no element at all, so no empty strip is left above the field.
  if (files.length === 0 && !interim && !error) return null;
  // Files are told apart by id, so removing one of two with the same name leaves the other.
  return (
    <div className={styles.pending}>
      {files.map(({ id, name, size, preview }) => (
        <span key={id} className={styles.chip} {...tip(`${name} · ${fmtSize(size)}`)}>
          {preview ? <img src={preview} alt="" /> : '📄'}
          <span>{name}</span>
          <IconButton
            icon="x"
            size={12}
            title={`Убрать ${name}`}
            onClick={() => changeDraft({ files: files.filter((file) => file.id !== id) })}
          />
        </span>
      ))}
      {interim && <p>🎙 {interim}…</p>}
      {error && (
        <p role="alert" className={styles.error}>
          {error}
        </p>
      )}
    </div>
  );
}
