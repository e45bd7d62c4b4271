/*
 * Draws the table of one maker's models for a room, in the order nearest larger, fitting, all
 * others. The ranking and the groups arrive ready; the table only lays them out and reports two
 * separate acts, previewing a model and choosing it. Arrow keys are handled once on the table,
 * which finds the rows by their data-model buttons, so each row must keep that attribute. Rows are
 * memoized, which works only while the props handed to them keep their identity.
 */
import { type KeyboardEvent, type MouseEvent, memo, type ReactNode, useMemo } from 'react';
import { type CoolerDesign, fanMotorW } from '../../../../core/coolers/design.ts';
import type { CoolerModel } from '../../../../core/data/coolerModels.ts';
import type { ModelRanking } from '../../../../core/placement/modelRanking.ts';
import type { ModelGroups, ModelRating } from '../../../../core/placement/modelRating.ts';
import type { FanMotor } from '../../../../core/records.ts';
import { decimalText, numFixed } from '../../../../core/text/numbers.ts';
import { LinkButton } from '../../../kit/Button.tsx';
import { classes } from '../../../kit/classes.ts';
import { Estimated } from '../../../kit/Estimated.tsx';
import table from '../../../kit/table.module.css';
import { tip } from '../../../kit/tip.ts';
import { figureOrDash, reserveText } from '../coolerTexts.ts';
import styles from './ModelTable.module.css';
import { modelsOf } from './modelChoice.ts';

export interface ModelTableProps {
  ranking: ModelRanking;
  groups: ModelGroups;
  dsg: CoolerDesign;
  /** The name of the model whose card is shown. */
  previewed: string | undefined;
  /**
   * Called with the model name on a row click and on each arrow step. It changes the card shown,
   * not the choice for the room.
   */
  onPreview: (model: string) => void;
  choose: (model: CoolerModel) => void;
}

/** Every model of a maker, those that suit the room first, the others with the reason against them. */
export function ModelTable({ ranking, groups, dsg, previewed, onPreview, choose }: ModelTableProps) {
  const { brand, kind, query, t0 } = ranking;
  const { r, model: chosen } = dsg;
  // A column for current or weight appears only if at least one model of this brand and kind has a
  // figure other than zero. The memo also keeps the object the same between renders; a new object
  // each time would make every memoized row redraw.
  const columns = useMemo(() => {
    const models = modelsOf(brand.name, kind);
    return {
      current: models.some(({ fanCurrentA }) => fanCurrentA),
      weight: models.some(({ weightKg }) => weightKg),
    };
  }, [brand.name, kind]);
  // The one row that Tab stops at: the previewed model, or the first of the others when nothing is
  // previewed.
  const tabStop = previewed ?? groups.others[0]?.m.model;
  // Thirteen columns are always there, including the two without a visible heading; current and
  // weight add one each, so a full table spans 15. Change this number together with the header
  // cells.
  const span = 13 + Number(columns.current) + Number(columns.weight);
  // Takes the group first and returns a callback for map, whose index becomes the place. The
  // nearest model is a single value and not a list, so its call passes index 0 by hand.
  const row = (group: RowGroup) => (rating: ModelRating, i: number) => {
    const { m } = rating;
    return (
      <CoolerModelRow
        key={m.model}
        rating={rating}
        group={group}
        columns={columns}
        onPreview={onPreview}
        choose={choose}
        place={i + 1}
        isChosen={m.brand === chosen?.m.brand && m.model === chosen.m.model}
        isPreviewed={m.model === previewed}
        tabIndex={m.model === tabStop ? 0 : -1}
        isLarge={rating.reservePct > ranking.rangePct}
        fans={r.fans}
      />
    );
  };
  const { fit, nearest, others } = groups;
  /** Goes with the arrows from one model to the next; its card follows. */
  const step = (event: KeyboardEvent) => {
    // Other keys give 0 and fall through to the early return, which leaves their normal behaviour
    // alone.
    const by = event.key === 'ArrowDown' ? 1 : event.key === 'ArrowUp' ? -1 : 0;
    // The query follows document order, so the arrows cross from one group into the next without
    // knowing about groups.
    const names = [...event.currentTarget.querySelectorAll<HTMLElement>('[data-model]')];
    // Gives -1 when the key was pressed on something else, such as the "выбрать" button, which has
    // no data-model.
    const at = names.indexOf(event.target as HTMLElement);
    // At either end the index falls outside the array and yields undefined: from the first row, up
    // asks for names[-1]. Nothing moves then and the key keeps its default action.
    const next = at < 0 || by === 0 ? undefined : names[at + by];
    if (!next) return;
    // Reached only when there is a row to go to; it stops the arrow from scrolling the list as
    // well.
    event.preventDefault();
    // Works for rows with tabIndex -1 too, since that value only takes them out of the Tab order.
    next.focus();
    onPreview(next.dataset.model!);
  };
  return (
    <table className={classes(table.table, styles.models)} onKeyDown={step}>
      <thead>
        <tr>
          <th>№</th>
          <th>Модель</th>
          <Head unit={`${numFixed(query?.tRoom, 1)}/${numFixed(t0, 1)}, ΔT ${numFixed(r.dt, 1)}`}>
            Q, кВт
          </Head>
          <Head
            unit="с её вент. и ТЭН"
            hint="Нужно на один ВО, если поставить эту модель: её вентиляторы и ТЭНы идут в тепловой баланс; и не меньше доли выбранного агрегата"
          >
            Нужно, кВт
          </Head>
          <Head unit="%">Запас,</Head>
          <Head unit="м²">Площ.,</Head>
          <Head unit="мм">Шаг,</Head>
          <Head unit="м³/ч">Расход,</Head>
          <Head unit="шт×Ø · кВт">Вентиляторы</Head>
          {columns.current && <Head unit="А">Ток 1 в.,</Head>}
          <Head unit="кВт">ТЭН,</Head>
          <Head unit="м">Продув,</Head>
          {columns.weight && <Head>Вес, кг</Head>}
          <th aria-label="Почему не подходит" />
          <th aria-label="Выбор" />
        </tr>
      </thead>
      <tbody>
        <GroupRow span={span}>{fitTitle(ranking, groups, dsg.throwM)}</GroupRow>
        {nearest && row('nearest')(nearest, 0)}
        {fit.map(row('fit'))}
        <GroupRow span={span}>
          Все остальные модели {brand.name} — {others.length}
        </GroupRow>
        {others.map(row('other'))}
      </tbody>
    </table>
  );
}

function Head({ unit, hint, children }: { unit?: string; hint?: string; children: ReactNode }) {
  return (
    <th className={table.number} {...tip(hint)}>
      {children}
      {unit && <small>{unit}</small>}
    </th>
  );
}

function GroupRow({ span, children }: { span: number; children: ReactNode }) {
  return (
    <tr className={styles.group}>
      <th colSpan={span} scope="colgroup">
        {children}
      </th>
    </tr>
  );
}

/**
 * Heading of the first group. With no fitting model it either introduces the nearest larger one,
 * which is the next row, or suggests what to change. With three fitting models and a range of 30
 * it starts "Подходящие — 3: мощность от нужной до +30 %".
 */
function fitTitle({ rangePct, finMm, unitW, kind }: ModelRanking, groups: ModelGroups, throwM: number) {
  const range = numFixed(rangePct, 0);
  const { fit, nearest } = groups;
  if (fit.length === 0) {
    const next = nearest ? ' — ближайшая крупнее:' : ': измените число ВО, диапазон или t кипения';
    return `Подходящих в диапазоне +${range} % нет${next}`;
  }
  // The condensing unit is mentioned only when its capacity is known, since without it there is no
  // such lower limit to speak of.
  const unit = unitW === undefined ? '' : ' (и не меньше агрегата)';
  const throwText = kind === 'cubic' ? `, продув от ${numFixed(throwM, 1)} м` : '';
  return `Подходящие — ${fit.length}: мощность от нужной${unit} до +${range} %, шаг ламелей от ${decimalText(finMm)} мм${throwText}`;
}

/**
 * These names also serve as class names through styles[group], so renaming one means renaming it
 * in the stylesheet.
 */
type RowGroup = 'fit' | 'nearest' | 'other';

interface CoolerModelRowProps extends Pick<ModelTableProps, 'onPreview' | 'choose'> {
  rating: ModelRating;
  group: RowGroup;
  /** Number in its group, from 1. */
  place: number;
  columns: { current: boolean; weight: boolean };
  /**
   * Decided by brand and model name together, while the preview is matched by model name alone
   * within this one brand's table.
   */
  isChosen: boolean;
  isPreviewed: boolean;
  /** One row of the long table is reached with Tab, the others from there with the arrows. */
  tabIndex: 0 | -1;
  /** The model gives more than the range allows. */
  isLarge: boolean;
  fans: FanMotor;
}

/**
 * Has no entry for 'other' because those rows show their place number instead of a star.
 */
const STAR_HINTS = { fit: 'подходит', nearest: 'ближайшая крупнее' };

/** Remembered: a press on one row redraws two of them, not the whole table. */
const CoolerModelRow = memo(function CoolerModelRow(props: CoolerModelRowProps) {
  // memo compares each prop by identity, so onPreview and choose have to be stable functions. An
  // inline arrow from the parent would redraw the long list on every arrow step.
  const { rating, group, place, columns, isChosen, isPreviewed, tabIndex, isLarge, fans, onPreview, choose } =
    props;
  const { m, capW, needW, reservePct, calculated, small, why } = rating;
  // May be null. The cell tests for that before dividing, because null / 1000 is 0 in JavaScript
  // and would show as a real figure.
  const motorW = fanMotorW(m, fans);
  // A click on the choose button bubbles up to the row as well; the closest test keeps it from
  // counting as a preview.
  const press = ({ target }: MouseEvent) => {
    if (!(target as Element).closest('[data-choose]')) onPreview(m.model);
  };
  const chooseThis = ({ currentTarget }: MouseEvent) => {
    // The button goes; the arrows go on from the row.
    currentTarget.closest('tr')!.querySelector<HTMLElement>('[data-model]')!.focus();
    choose(m);
  };
  // aria-selected marks the previewed row, whereas the chosen model is marked by its class and the
  // text "✓ выбрана". In the reserve cell small is tested before isLarge, so a model that is too
  // small is never coloured as too large.
  return (
    <tr
      className={classes(styles[group], isChosen && styles.chosen)}
      aria-selected={isPreviewed}
      onClick={press}
    >
      <td className={table.number}>
        {group === 'other' ? (
          place
        ) : (
          <span className={styles.star} {...tip(STAR_HINTS[group])}>
            ★
          </span>
        )}
      </td>
      <td className={styles.name}>
        <button type="button" data-model={m.model} tabIndex={tabIndex}>
          {m.model}
          {m.speed && <small> {m.speed}</small>}
        </button>
        {m.estimated && <Estimated />}
      </td>
      <td className={table.number}>
        {numFixed(capW / 1000)}
        <span className={styles.basis}>
          {m.estimated ? (
            <Estimated sign=" ~" />
          ) : (
            calculated && <small {...tip('пересчёт по точкам каталога')}> ~</small>
          )}
        </span>
      </td>
      <td className={table.number}>{numFixed(needW / 1000)}</td>
      <td className={classes(table.number, small ? styles.short : isLarge ? styles.large : styles.good)}>
        {reserveText(reservePct)}
      </td>
      <td className={table.number}>{numFixed(m.areaM2, 1)}</td>
      <td className={table.number}>{numFixed(m.finMm, 1)}</td>
      <td className={table.number}>{numFixed(m.airM3h, 0)}</td>
      <td className={table.number}>
        {m.fans}×{m.fanDiaMm ?? '—'}
        <small> · {numFixed(motorW === null ? null : motorW / 1000)}</small>
      </td>
      {columns.current && <td className={table.number}>{numFixed(m.fanCurrentA)}</td>}
      <td className={table.number}>{figureOrDash(m.defrostW / 1000, 2)}</td>
      <td className={table.number}>{figureOrDash(m.throwM, 1)}</td>
      {columns.weight && <td className={table.number}>{numFixed(m.weightKg, 0)}</td>}
      <td className={styles.why} {...tip(why.join('; '))}>
        {isChosen ? <b>✓ выбрана</b> : <Reason group={group} why={why} />}
      </td>
      <td className={styles.choose}>
        {!isChosen && (
          <LinkButton data-choose tabIndex={tabIndex} aria-label={`Выбрать ${m.model}`} onClick={chooseThis}>
            выбрать
          </LinkButton>
        )}
      </td>
    </tr>
  );
});

/**
 * Shows the first reason and how many more there are: three reasons give the first one and "+2".
 * The full list is in the tooltip of the cell, and an empty list shows nothing.
 */
function Reason({ group, why }: { group: RowGroup; why: readonly string[] }) {
  if (group === 'fit') return null;
  if (group === 'nearest') return 'ближайшая крупнее';
  return (
    <>
      {why[0]}
      {why.length > 1 && <small> +{why.length - 1}</small>}
    </>
  );
}
