import { numShort } from '../../../core/text/numbers.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { translate } from '../../kit/texts/translate.ts';
import type { EditorProps } from '../editor.ts';

/** Stands in place of a step that a room without cold does not have. */
export function NoColdStep({ editor }: EditorProps) {
  const { id, name, input } = editor.room;
  const { tRoom, rhRoom } = input.room;
  const plan = `«${translate('stage.layout')}»`;
  const [title, text] = input.existingRoom
    ? [
        'Существующее помещение',
        'Уже построено: продукта, режима и оборудования у него нет, в смету и КП не входит.',
      ]
    : [
        'Помещение без холода',
        'Холод не ставим: продукта, режима и оборудования у него нет, в смету идут только его панели.',
      ];
  return (
    <FieldSection title={`${title} · ${name}`}>
      <p>
        {text} Температура {numShort(tRoom)} °C и влажность {numShort(rhRoom)} % воздуха идут в расчёт
        соседних камер; задаются у помещения на плане{' '}
        <LinkButton onClick={() => editor.selectRoom(id, 'rooms')}>{plan}</LinkButton> (там же меняется, что
        это за помещение).
      </p>
    </FieldSection>
  );
}
