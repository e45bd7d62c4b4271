import { balanceOf } from '../../../core/project/derived.ts';
import type { CalcMethod } from '../../../core/records.ts';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { CheckBox, Segmented } from '../../kit/fields/Switches.tsx';
import { Note } from '../../kit/Note.tsx';
import { METHOD_LABELS, useCompareTbal } from '../balance/methods.ts';
import type { EditorProps } from '../editor.ts';
import styles from './ProjectProperties.module.css';

const METHODS: readonly CalcMethod[] = ['modern', 'tbal'];

/** Choice of the method by which the heat balance of all rooms is worked out. */
export function MethodSection({ editor }: EditorProps) {
  const [isCompared, setCompared] = useCompareTbal();
  return (
    <FieldSection title="Методика">
      <Segmented
        label="Методика расчёта"
        className={styles.methods}
        value={balanceOf(editor.project, editor.room.id).method}
        onChange={(method) =>
          editor.editEveryRoom((input) => {
            input.method = method;
          })
        }
        options={METHODS.map((method) => ({ value: method, title: METHOD_LABELS[method] }))}
      />
      <CheckBox
        label="Сверка с TBAL 2.05: показывать в балансе столбец другой методики и подбор по каталогу 2002 года"
        checked={isCompared}
        onChange={setCompared}
      />
      <Note>
        Методика задаётся для всех камер. Сверка — настройка этого компьютера, в файл проекта не пишется.
      </Note>
    </FieldSection>
  );
}
