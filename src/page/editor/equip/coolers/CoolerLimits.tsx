import { nearestScRegime, scRegimeAt } from '../../../../core/coolers/coolerCatalog.ts';
import type { UnitPlan } from '../../../../core/placement/units.ts';
import { setCoolerPurpose } from '../../../../core/project/edits/regimeSetters.ts';
import type { CoolerSettings, EquipmentInput } from '../../../../core/records.ts';
import { DEFAULT_ZONE_M } from '../../../../core/refrigeration/equipment.ts';
import { decimalText, roundTo } from '../../../../core/text/numbers.ts';
import { LinkButton } from '../../../kit/Button.tsx';
import { FieldSection, FieldStack } from '../../../kit/fields/Field.tsx';
import { NumberField } from '../../../kit/fields/NumberField.tsx';
import { Note } from '../../../kit/Note.tsx';
import type { EditorProps } from '../../editor.ts';
import { ScreenLink } from '../../ScreenLink.tsx';
import { atLeastZero, type CoolerPartProps, positive } from '../equipEdits.ts';
import styles from '../Specification.module.css';
import { purposeSuffix } from './CoolerExecution.tsx';

/** What the coolers of the room must keep to, and how they stand. */
export function CoolerLimits({ editor, plan, ...props }: CoolerPartProps & EditorProps & { plan: UnitPlan }) {
  const { input, dsg } = props;
  const { type, purpose } = dsg.r;
  const rows = new Set(plan.coolers.map(({ across }) => across)).size;
  return (
    <FieldSection title="Пределы и расстановка">
      <RatedRegimeNote {...props} />
      <LimitFields {...props} />
      <Note>
        {type.mount === 'ceiling'
          ? `Двухпоточные ВО стоят под потолком рядами по оси длинной стороны, равномерно по длине, и дуют в обе стороны поперёк ряда. Рядов: ${rows}. `
          : 'ВО стоят под потолком у стены и дуют к противоположной стене; если продув длиннее допустимого — встречно. '}
        Места ВО и агрегата меняются перетаскиванием на{' '}
        <ScreenLink editor={editor} to="plan">
          плане склада
        </ScreenLink>
        .{' '}
        {hasOwnLimits(input.equipment) && (
          <LinkButton onClick={() => editor.editRoom((changed) => setCoolerPurpose(changed, purpose.id))}>
            вернуть значения по назначению
          </LinkButton>
        )}
      </Note>
    </FieldSection>
  );
}

const OWN_SETTINGS: readonly (keyof CoolerSettings)[] = [
  'finMm',
  'kOverride',
  'circMin',
  'circMax',
  'vZoneMax',
  'noiseDb',
  'vProduct',
  'freeShare',
];
const OWN_PLACEMENT: readonly (keyof EquipmentInput)[] = [
  'dtEvap',
  'evaporators',
  'zoneM',
  'throwM',
  'coolers',
];

function hasOwnLimits({ cooler = {}, ...equipment }: EquipmentInput = {}): boolean {
  return (
    OWN_SETTINGS.some((key) => cooler[key] !== undefined) ||
    OWN_PLACEMENT.some((key) => equipment[key as keyof typeof equipment] !== undefined)
  );
}

/** The regime of the room beside the standard one at which makers rate their coolers. */
function RatedRegimeNote({ input, dsg, setEq }: CoolerPartProps) {
  const { tRoom, rhRoom } = input.room;
  const { dt } = dsg.r;
  const standard = scRegimeAt(tRoom, dt, rhRoom);
  const { id, tAir, t0, dt1, rh } = standard ?? nearestScRegime(tRoom);
  return (
    <Note>
      {standard
        ? `Режим камеры — ${id} по Eurovent (EN 328): воздух ${decimalText(tAir)} °C, кипение ${decimalText(t0)} °C, ΔT1 ${decimalText(dt1)} К, φ ${decimalText(rh)} %.`
        : `Режим камеры не совпадает со стандартными условиями Eurovent (EN 328); ближайшие — ${id}: воздух ${decimalText(tAir)} °C, кипение ${decimalText(t0)} °C, ΔT1 ${decimalText(dt1)} К.`}{' '}
      По ним производители дают мощность ВО в каталогах; температура и влажность камеры задаются на шаге
      «Продукт и режим».{' '}
      {Math.abs(dt - dt1) > 0.05 + 1e-9 && (
        <LinkButton onClick={() => setEq({ dtEvap: dt1 })}>
          поставить ΔT как в {id}: {decimalText(dt1)} К
        </LinkButton>
      )}
    </Note>
  );
}

function LimitFields({ input, dsg: { r }, setS, setEq }: CoolerPartProps) {
  const { type, k, kAuto, circ, vZoneMax, vProduct, freeShare, noiseDb } = r;
  const { throwM, zoneM } = input.equipment ?? {};
  const isShock = type.id === 'shock';
  const onCeiling = type.mount === 'ceiling';
  const anew = { coolers: undefined, evaporators: undefined };
  /** A limit of the purpose, or the engineer's own. */
  const limit = (key: 'kOverride' | 'circMin' | 'circMax' | 'vZoneMax' | 'vProduct' | 'noiseDb') => ({
    auto: !r.manual.has(key),
    onAuto: () => setS({ [key]: undefined }),
  });
  return (
    <FieldStack className={styles.choices}>
      <NumberField
        label={`k теплопередачи${purposeSuffix(r, 'kOverride')}`}
        unit="Вт/(м²·К)"
        value={k}
        {...limit('kOverride')}
        onChange={(typed) => setS({ kOverride: typed === kAuto ? undefined : positive(typed) })}
      />
      {circ && (
        <>
          <NumberField
            label={`Кратность от${purposeSuffix(r, 'circMin')}`}
            unit="1/ч"
            value={circ[0]}
            {...limit('circMin')}
            onChange={(typed) => setS({ circMin: atLeastZero(typed) })}
          />
          <NumberField
            label={`Кратность до${purposeSuffix(r, 'circMax')}`}
            unit="1/ч"
            value={Number.isFinite(circ[1]) ? circ[1] : Number.NaN}
            {...limit('circMax')}
            onChange={(typed) => setS({ circMax: positive(typed) })}
          />
        </>
      )}
      {isShock ? (
        <>
          <NumberField
            label={`Скорость у продукта${purposeSuffix(r, 'vProduct')}`}
            unit="м/с"
            value={vProduct ?? Number.NaN}
            {...limit('vProduct')}
            onChange={(typed) => setS({ vProduct: positive(typed) })}
          />
          <NumberField
            label="Живое сечение у продукта"
            unit="% сечения камеры"
            value={roundTo(freeShare * 100, 1)}
            onChange={(typed) => setS({ freeShare: typed > 0 ? typed / 100 : undefined })}
          />
        </>
      ) : (
        <NumberField
          label={`Скорость в рабочей зоне до${purposeSuffix(r, 'vZoneMax')}`}
          unit="м/с"
          value={vZoneMax ?? Number.NaN}
          {...limit('vZoneMax')}
          onChange={(typed) => setS({ vZoneMax: positive(typed) })}
        />
      )}
      <NumberField
        label={`Шум ВО до${purposeSuffix(r, 'noiseDb')}`}
        unit="дБ(А) на 3 м"
        value={noiseDb ?? Number.NaN}
        {...limit('noiseDb')}
        onChange={(typed) => setS({ noiseDb: positive(typed) })}
      />
      <NumberField
        label={onCeiling ? 'Шаг ВО вдоль оси' : 'Ширина струи одного ВО'}
        unit="м"
        value={zoneM ?? DEFAULT_ZONE_M}
        auto={zoneM === undefined}
        onAuto={() => setEq({ zoneM: undefined, ...anew })}
        onChange={(typed) => setEq({ zoneM: positive(typed), ...anew })}
      />
      <NumberField
        label={onCeiling ? 'Продув в каждую сторону до' : 'Допустимый продув'}
        unit="м"
        value={throwM ?? type.throwMax}
        auto={throwM === undefined}
        onAuto={() => setEq({ throwM: undefined, ...anew })}
        onChange={(typed) => setEq({ throwM: positive(typed), ...anew })}
      />
    </FieldStack>
  );
}
