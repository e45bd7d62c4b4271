import { PROJECT_STATUSES } from '../../../core/project/file/projectFile.ts';
import {
  changeObjectType,
  OBJECT_TYPES,
  objectTypeId,
  typeChangeText,
} from '../../../core/project/objectTypes.ts';
import type { ObjectTypeId, ProjectMeta } from '../../../core/records.ts';
import { useBrand } from '../../company/brandContext.ts';
import { FieldSection, FieldStack } from '../../kit/fields/Field.tsx';
import { SelectField } from '../../kit/fields/SelectField.tsx';
import { TextAreaField, TextField } from '../../kit/fields/TextField.tsx';
import { translate } from '../../kit/texts/translate.ts';
import { objectTypeTitle } from '../../project/objectTypeTexts.ts';
import { RegionFields } from '../../project/RegionFields.tsx';
import type { EditorProps } from '../editor.ts';
import { ProjectFolder } from './ProjectFolder.tsx';
import styles from './ProjectProperties.module.css';

/** What may be missing in a project has no key while its field is empty. */
type OptionalText = 'contact' | 'phone' | 'address' | 'status';

/** The project and its customer, as they stand on drawings and in the proposal. */
export function RequisitesSection({ editor }: EditorProps) {
  const { meta } = editor.project;
  const person = useBrand().brand.person?.name?.trim();
  const set = (change: Partial<ProjectMeta>) =>
    editor.edit((now) => ({ ...now, meta: { ...now.meta, ...change } }));
  const setOptional = (key: OptionalText) => (text: string) =>
    editor.edit((now) => {
      const { [key]: _, ...others } = now.meta;
      return { ...now, meta: text === '' ? others : { ...others, [key]: text } };
    });
  const changeType = (id: ObjectTypeId) =>
    editor.edit((now) => {
      const changed = changeObjectType(now, id);
      const text = typeChangeText(now, changed);
      if (text) editor.notify(`${text} Вернуть — Ctrl+Z или ↶ в шапке.`);
      return changed;
    }, 'push');

  return (
    <FieldSection title="Реквизиты">
      <FieldStack className={styles.requisites}>
        <SelectField
          className={styles.wide}
          label={translate('objtype.label')}
          hint={translate('objtype.hint')}
          value={objectTypeId(meta)}
          onChange={changeType}
          options={OBJECT_TYPES.map(({ id }) => ({ value: id, title: objectTypeTitle(id) }))}
        />
        <TextField
          className={styles.wide}
          label="Название расчёта"
          value={meta.name}
          onChange={(name) => set({ name })}
        />
        <TextField
          className={styles.wide}
          label="Заказчик"
          value={meta.customer}
          onChange={(customer) => set({ customer })}
        />
        <TextField label="Контактное лицо заказчика" value={meta.contact} onChange={setOptional('contact')} />
        <TextField label="Телефон или почта" value={meta.phone} onChange={setOptional('phone')} />
        <TextField
          className={styles.wide}
          label="Адрес объекта"
          placeholder="без адреса в КП будет город"
          value={meta.address}
          onChange={setOptional('address')}
        />
        <TextField
          className={styles.wide}
          label="Инженер проекта"
          hint="Кто ведёт этот проект (штамп чертежей, ТЗ). Новый проект берёт ФИО из «Настройки → Профиль»; здесь — только если проект ведёт другой инженер."
          placeholder={person || 'ФИО — в «Настройки → Профиль»'}
          value={meta.engineer}
          onChange={(engineer) => set({ engineer })}
        />
      </FieldStack>
      <SelectField
        label="Статус"
        value={meta.status ?? ''}
        onChange={setOptional('status')}
        options={[
          { value: '', title: '—' },
          ...PROJECT_STATUSES.map((status) => ({ value: status, title: status })),
        ]}
      />
      <RegionFields
        value={meta}
        onChange={(choice) =>
          editor.edit((now) => {
            const { currency: _, ...others } = now.meta;
            return { ...now, meta: { ...others, ...choice } };
          })
        }
      />
      <ProjectFolder file={editor.file} />
      <FieldStack>
        <TextAreaField
          label="Примечание (войдёт в отчёт)"
          rows={2}
          value={meta.comment}
          onChange={(comment) => set({ comment })}
        />
      </FieldStack>
    </FieldSection>
  );
}
