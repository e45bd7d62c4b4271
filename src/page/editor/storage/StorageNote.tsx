import { stackKind } from '../../../core/storage/stackKinds.ts';
import { storageLayout } from '../../../core/storage/storage.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { Note } from '../../kit/Note.tsx';
import { translate } from '../../kit/texts/translate.ts';
import type { EditorProps } from '../editor.ts';
import { ScreenLink } from '../ScreenLink.tsx';
import styles from './Storage.module.css';

/** A note in the product's step: how the product is stored, and where that is said. */
export function StorageNote({ editor }: EditorProps) {
  const { input } = editor.room;
  const layout = storageLayout(input);
  return (
    <Note className={styles.note}>
      {layout
        ? translate('storage.note.set', {
            kind: stackKind(layout.kind).title.toLowerCase(),
            t: numFixed(layout.capacityKg / 1000, 1),
          })
        : translate('storage.note.unset')}{' '}
      <ScreenLink editor={editor} to="storage">
        {translate(layout ? 'storage.note.edit' : 'storage.note.add')}
      </ScreenLink>
    </Note>
  );
}
