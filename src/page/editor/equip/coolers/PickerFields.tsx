/*
 * Shows the inputs of the model search in one stack, mixing read-only figures with editable
 * fields. The read-only ones come from the heat balance, the design and the ranking; the editable
 * ones write back through setEq for equipment and setS for cooler settings. Clearing a choice
 * stores undefined, which stands for the automatic value. No field keeps a state of its own, so
 * what is shown after an edit is whatever the recalculated props say.
 */
import { finAuto } from '../../../../core/coolers/coolerDefaults.ts';
import { purposeOf, TYPES, typeOf } from '../../../../core/coolers/purposes.ts';
import { DEFAULT_RANGE_PCT } from '../../../../core/coolers/settings.ts';
import type { ModelRanking } from '../../../../core/placement/modelRanking.ts';
import type { CoolerTypeId, Refrigerant } from '../../../../core/records.ts';
import { equipmentOf, MOST_COOLERS } from '../../../../core/refrigeration/equipment.ts';
import { REFRIGERANTS } from '../../../../core/refrigeration/refrigerants.ts';
import { decimalText, numFixed } from '../../../../core/text/numbers.ts';
import { LinkButton } from '../../../kit/Button.tsx';
import { FieldStack } from '../../../kit/fields/Field.tsx';
import { NumberField } from '../../../kit/fields/NumberField.tsx';
import { SelectField } from '../../../kit/fields/SelectField.tsx';
import { coolerCount, kelvins } from '../equipEdits.ts';
import { ShownValue } from '../ShownValue.tsx';
import styles from './CoolerPicker.module.css';
import type { CoolerPickerProps } from './coolerPickerProps.ts';

/**
 * Fin spacings offered, in millimetres. The empty option before them stands for the automatic
 * spacing.
 */
const FIN_STEPS = [4, 4.5, 5, 6, 7, 8, 10, 12];
const WIDEST_RANGE_PCT = 200;

/** What the coolers have to give, and what the catalogues are searched for. */
export function PickerFields(props: CoolerPickerProps & { ranking: ModelRanking }) {
  const { input, result, dsg, count, setS, setEq, onOpenRegime, ranking } = props;
  const { tRoom } = input.room;
  // dtEvap is the stored temperature difference and stays undefined while it is automatic; the
  // field shows the settled dt of the design and uses dtEvap only to tell which case applies.
  const { refrigerant, compressor, dtEvap, cooler = {} } = equipmentOf(input.equipment);
  // unitW is in watts and is undefined when no unit capacity is known, so it is tested before the
  // division by 1000.
  const { rangePct, t0, unitW } = ranking;
  const { purpose, type, dt } = dsg.r;
  // Used only for the title of the automatic option, which thus names the spacing that would apply
  // even while another one is stored.
  const auto = finAuto(tRoom, type.id, purpose.id);
  return (
    <FieldStack className={styles.inputs}>
      <ShownValue
        label="Q камеры, кВт"
        hint="Холодопроизводительность камеры по тепловому балансу (с вентиляторами и оттайкой подобранных ВО)"
      >
        {numFixed(result.q0)}
      </ShownValue>
      <NumberField
        label="ВО, шт"
        value={count}
        onChange={(typed) => setEq(coolerCount(typed, MOST_COOLERS))}
      />
      <ShownValue
        label="Агрегат"
        hint={
          unitW === undefined
            ? 'Модель компрессора на шаге «Агрегат» не выбрана'
            : `Выбранный агрегат (${compressor?.model}) в режиме камеры: все ВО вместе должны давать не меньше`
        }
      >
        {numFixed(unitW === undefined ? undefined : unitW / 1000)}
      </ShownValue>
      <ShownValue label="Q на 1 ВО" hint="Нужно камере ÷ число ВО">
        {numFixed(dsg.qEach)}
      </ShownValue>
      <NumberField
        label="Диапазон ±%"
        hint="Подходящие — от нужной мощности до +диапазон"
        value={rangePct}
        onChange={(typed) => {
          // Limits the top end only: 500 becomes 200. Zero and negative numbers pass through and
          // are dealt with on the next line.
          const range = Math.min(WIDEST_RANGE_PCT, typed);
          // A number is stored only if it is positive and differs from the default; otherwise
          // undefined clears the setting. The boiling temperature field further down likewise
          // stores no temperature but the difference: with the room at 0 °C, typing -8 hands 8 to
          // kelvins, the same value the ΔT field edits.
          setS({ rangePct: range > 0 && range !== DEFAULT_RANGE_PCT ? range : undefined });
        }}
      />
      <SelectField<Refrigerant>
        label="Хладагент"
        value={refrigerant}
        options={REFRIGERANTS.map(({ id }) => ({ value: id, title: id }))}
        onChange={(id) => setEq({ refrigerant: id })}
      />
      <ShownValue
        label="t кам., °C"
        hint="Температура камеры задаётся на шаге «Продукт и режим»"
        action={onOpenRegime && <LinkButton onClick={onOpenRegime}>изм.</LinkButton>}
      >
        {numFixed(tRoom, 1)}
      </ShownValue>
      <NumberField
        label="t кип., °C"
        hint={`ΔT «воздух − кипение» = ${numFixed(dt, 1)} К`}
        value={t0}
        onChange={(typed) => setEq({ dtEvap: kelvins(tRoom - typed) })}
      />
      <NumberField
        label="ΔT, К"
        hint="ΔT = t камеры − t кипения: от неё зависит мощность каждой модели в таблице"
        value={dt}
        auto={dtEvap === undefined}
        onAuto={() => setEq({ dtEvap: undefined })}
        onChange={(typed) => setEq({ dtEvap: kelvins(typed) })}
      />
      <SelectField<CoolerTypeId | ''>
        label="Тип ВО"
        className={styles.wide}
        value={typeOf(cooler.type)?.id ?? ''}
        options={[
          { value: '', title: `${typeOf(purposeOf(cooler.purpose).type)!.title} (по назначению)` },
          ...TYPES.map(({ id, title }) => ({ value: id, title })),
        ]}
        onChange={(id) => setS({ type: id || undefined }, true)}
      />
      <SelectField
        label="Ламели"
        value={String(cooler.finMm ?? '')}
        options={[
          { value: '', title: `от ${decimalText(auto)}` },
          ...FIN_STEPS.map((mm) => ({ value: String(mm), title: `от ${decimalText(mm)}` })),
        ]}
        onChange={(mm) => setS({ finMm: mm ? Number(mm) : undefined })}
      />
    </FieldStack>
  );
}
