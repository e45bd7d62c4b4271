import { DEFAULT_COST_SETTINGS } from '../../../core/estimate/cost.ts';
import { editCost } from '../../../core/project/edits/costEdits.ts';
import type { CostSettings as Settings } from '../../../core/records.ts';
import { classes } from '../../kit/classes.ts';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { Note } from '../../kit/Note.tsx';
import type { Editor, EditorProps } from '../editor.ts';
import styles from './CostSettings.module.css';
import { type CostField, costFields } from './costFields.ts';

/** What is added to the purchase, and what the works cost. */
export function CostSettings({ editor }: EditorProps) {
  return (
    <FieldSection title="Наценки и работы">
      <CostFields editor={editor} fieldsOf={costFields} />
      <Note>
        По умолчанию: наценка на оборудование и материалы 60 %, на панели и двери 35 %; монтаж и ПНР
        оборудования — 10 % от его цены с наценкой, монтаж панелей по толщине (панель промежуточной толщины
        считается по ставке ближайшей более толстой), накладные — 5 % от суммы КП. Ставки работ — уже цены для
        заказчика, без НДС (в смете выше суммы — с НДС). Значения сохраняются в файле проекта; с тем, что
        изменено здесь, начнутся и новые проекты фирмы, а прежние останутся при своих.
      </Note>
      <Note>
        Номер, сроки, оплата, гарантия и контакты КП задаются прямо в КП (вкладки «Краткое КП» и «Развёрнутое
        КП» выше).
      </Note>
    </FieldSection>
  );
}

interface CostFieldsProps {
  editor: Editor;
  fieldsOf: (settings: Settings) => readonly CostField[];
  look?: string | undefined;
}

export function CostFields({ editor, fieldsOf, look = styles.fields }: CostFieldsProps) {
  const { settings = DEFAULT_COST_SETTINGS } = editor.project.cost ?? {};
  const edit = (change: (settings: Settings) => Settings) =>
    editor.edit((now) => editCost(now, (cost) => ({ ...cost, settings: change(cost.settings) })));
  return (
    <div className={classes(styles.grid, look)}>
      {fieldsOf(settings).map(({ label, value, range, set, unset, isAuto }) => (
        <NumberField
          key={label}
          className={styles.field}
          label={label}
          value={value}
          range={range}
          onChange={(typed) => edit((now) => set(now, typed))}
          {...(unset && { auto: isAuto, onAuto: () => edit(unset) })}
        />
      ))}
    </div>
  );
}
