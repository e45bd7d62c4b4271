import { FieldSection } from '../../kit/fields/Field.tsx';
import { Note } from '../../kit/Note.tsx';
import { translate } from '../../kit/texts/translate.ts';
import type { EditorProps } from '../editor.ts';
import { ScreenLink } from '../ScreenLink.tsx';
import { StorageEditor } from './StorageEditor.tsx';

/** The step "Складирование" of a room. */
export function StorageStep({ editor }: EditorProps) {
  const { input } = editor.room;
  if (input.products[0]) return <StorageEditor input={input} update={editor.editRoom} />;
  return (
    <FieldSection title={translate('storage.title')}>
      <Note>
        {translate('storage.noProduct')}{' '}
        <ScreenLink editor={editor} to="product">
          {translate('storage.toProduct')}
        </ScreenLink>
      </Note>
    </FieldSection>
  );
}
