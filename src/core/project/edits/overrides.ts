// What the engineer has set by hand over a value that the program would work out itself, and the way back.
import { defrostFollowsCooler, fansFollowCooler } from '../../coolers/settings.ts';
import type {
  BuildSettings,
  Chamber,
  ChamberInput,
  PriceChoice,
  ProjectCost,
  ProjectState,
} from '../../records.ts';
import { equipmentOf } from '../../refrigeration/equipment.ts';
import { cityFrostMt } from '../../room/buildCity.ts';
import { isCooled } from '../../room/purpose.ts';
import { SURFACE_LABELS, surfaceOf } from '../../room/surfaces.ts';
import type { ScreenId } from '../../screens.ts';
import { decimalText, num } from '../../text/numbers.ts';
import { balanceOf, planOfRoom, systemOf } from '../derived.ts';
import { editChamberInput } from './editInputs.ts';

export interface ManualOverride {
  /** Unique within the list. */
  key: string;
  /** The room, or the part of the project. */
  where: string;
  /** Absent for what belongs to the whole project. */
  chamberId?: string;
  /** The screen where it was set. */
  screen: ScreenId;
  text: string;
  /** The project with the automatic value back. */
  reset: (project: ProjectState) => ProjectState;
}

/** `gone`: names of the parts that something was chosen for and that the estimate lacks now, by the key of their line. */
export function manualOverrides(
  project: ProjectState,
  gone: Readonly<Record<string, string>> = {},
): ManualOverride[] {
  const { chambers, build, cost } = project;
  return [
    ...chambers.flatMap((room) => ofChamber(room, project)),
    ...(build?.enabled ? ofBuild(build) : []),
    ...(cost ? ofCost(cost, gone) : []),
  ];
}

/** Notes a thing that was set by hand; `reset` gives it back to the program, on a copy of the room's input. */
type Note = (key: string, screen: ScreenId, text: string, reset: (input: ChamberInput) => void) => void;

function ofChamber({ id, name, input }: Chamber, project: ProjectState): ManualOverride[] {
  const found: ManualOverride[] = [];
  const note: Note = (key, screen, text, reset) =>
    found.push({
      key: `${id}|${key}`,
      where: name,
      chamberId: id,
      screen,
      text,
      reset: (project) => editChamberInput(project, id, reset),
    });
  for (const { id: wall, manual } of input.surfaces) {
    if (!manual) continue;
    const text = `${SURFACE_LABELS[wall]}: что за ней и t заданы вручную, не по плану`;
    note(`beyond|${wall}`, 'walls', text, (room) => delete surfaceOf(room, wall)?.manual);
  }
  if (isCooled(input)) {
    noteLoads(input, id, project, note);
    noteCooling(input, note);
    noteUnit(input, id, project, note);
  }
  noteGoods(input, note);
  return found;
}

/** Loads that were switched off, or set to a number. */
function noteLoads(
  { disabled, overrides = {} }: ChamberInput,
  id: string,
  project: ProjectState,
  note: Note,
) {
  const typedLoads = Object.keys(overrides);
  if (disabled.length + typedLoads.length === 0) return;
  const { loads } = balanceOf(project, id);
  const [off, typed] = [disabled, typedLoads].map((ids: readonly string[]) =>
    loads
      .filter((load) => ids.includes(load.id))
      .map(({ title }) => `«${title}»`)
      .join(', '),
  );
  if (off) {
    note('loads', 'product', `Выключено в тепловом балансе: ${off}`, (input) => {
      input.disabled = [];
    });
  }
  if (typed) {
    const text = `Задано вручную в тепловом балансе: ${typed}`;
    note('loadsKw', 'product', text, (input) => delete input.overrides);
  }
}

function noteCooling({ fans, defrost, equipment = {} }: ChamberInput, note: Note): void {
  if (!fansFollowCooler(fans)) {
    const text = 'Вентиляторы в балансе заданы вручную, не по подобранным ВО';
    note('fans', 'coolers', text, (input) => Object.assign(input.fans, { manual: false }));
  }
  if (!defrostFollowsCooler(defrost)) {
    const text = 'Оттайка в балансе задана вручную, не по подобранным ВО';
    note('defrost', 'coolers', text, (input) => Object.assign(input.defrost, { manual: false }));
  }
  const placed = { ...equipment, coolers: equipment.coolers?.length };
  const notePlace = (key: string, field: 'coolers' | 'outdoorUnit' | 'condenserSpot', text: string) => {
    if (placed[field]) note(key, 'plan', text, (input) => delete input.equipment?.[field]);
  };
  notePlace('coolersAt', 'coolers', 'Воздухоохладители расставлены вручную');
  notePlace('unitAt', 'outdoorUnit', 'Место агрегата задано вручную');
  notePlace('condAt', 'condenserSpot', 'Место выносного конденсатора задано вручную');
}

/** What was typed for pipes and refrigerant stays when the room grows: beside it stands what the program would take. */
function noteUnit({ equipment }: ChamberInput, id: string, project: ProjectState, note: Note): void {
  const { pipeAuto, pipeLength, chargeKg = 0 } = equipmentOf(equipment);
  if (pipeAuto === false) {
    const text = `Длина трассы задана вручную: ${decimalText(pipeLength)} м, по плану ${num(planOfRoom(project, id).routeM, 1)} м`;
    note('pipe', 'equipment', text, (input) => delete input.equipment?.pipeAuto);
  }
  if (chargeKg > 0) {
    const text = `Заправка задана вручную: ${decimalText(chargeKg)} кг, по оценке ${num(systemOf(project, id).design.charge.kg, 1)} кг`;
    note('charge', 'equipment', text, (input) => delete input.equipment?.chargeKg);
  }
}

function noteGoods({ storage, panelsOff = [] }: ChamberInput, note: Note): void {
  if (storage?.massManual) {
    const text = 'Масса на хранении задана вручную, не по расстановке';
    note('storageMass', 'storage', text, (input) => delete input.storage?.massManual);
  }
  if (storage?.tareManual) {
    const text = 'Тара в балансе задана вручную, не по местам хранения';
    note('storageTare', 'storage', text, (input) => delete input.storage?.tareManual);
  }
  if (panelsOff.length > 0) {
    const text = `Убраны из раскроя и сметы: ${panelsOff.map((id) => SURFACE_LABELS[id]).join(', ')}`;
    note('panelsOff', 'panels', text, (input) => delete input.panelsOff);
  }
}

function ofBuild(build: BuildSettings): ManualOverride[] {
  const { floorRiseM, foundationDepthM, frostMt, city } = build;
  const found: ManualOverride[] = [];
  const add = (key: string, text: string, change: (copy: BuildSettings) => void) =>
    found.push({
      key: `build|${key}`,
      where: 'Стройка',
      screen: 'build',
      text,
      reset: (project) => {
        if (!project.build) return project;
        const copy = { ...project.build };
        change(copy);
        return { ...project, build: copy };
      },
    });
  if (floorRiseM !== undefined) {
    const text = `Пол над землёй задан вручную: ${decimalText(floorRiseM)} м`;
    add('floorRise', text, (copy) => delete copy.floorRiseM);
  }
  const cityMt = cityFrostMt(city);
  if (cityMt !== undefined && frostMt !== cityMt) {
    const text = `Сумма морозов Mt задана вручную: ${decimalText(frostMt) || 'пусто'}, по городу ${decimalText(cityMt)}`;
    add('mt', text, (copy) => {
      copy.frostMt = cityMt;
    });
  }
  if (foundationDepthM !== undefined) {
    const text = `Глубина заложения задана вручную: ${decimalText(foundationDepthM)} м`;
    add('depth', text, (copy) => delete copy.foundationDepthM);
  }
  return found;
}

function ofCost({ choices, kp }: ProjectCost, gone: Readonly<Record<string, string>>): ManualOverride[] {
  const isGone = (key: string) => Object.hasOwn(gone, key);
  const found: ManualOverride[] = [];
  const add = (key: string, text: string, change: (cost: ProjectCost) => ProjectCost) =>
    found.push({
      key,
      where: 'Стоимость и КП',
      screen: 'cost',
      text,
      reset: (project) => (project.cost ? { ...project, cost: change(project.cost) } : project),
    });
  const isTyped = ([key, { manualPrice }]: [string, PriceChoice]) =>
    manualPrice !== undefined && !isGone(key);
  const priced = Object.entries(choices).filter(isTyped).length;
  if (priced > 0) {
    add('cost|manualPrice', `Цена задана вручную у ${priced} строк сметы`, (cost) => ({
      ...cost,
      choices: Object.fromEntries(
        Object.entries(cost.choices).map(([key, choice]) => {
          const { manualPrice: _, ...others } = choice;
          return [key, isTyped([key, choice]) ? others : choice];
        }),
      ),
    }));
  }
  const hidden = kp.hidden?.filter((key) => !isGone(key)).length ?? 0;
  if (hidden > 0) {
    add('kp|hidden', `Скрыто строк сметы и КП: ${hidden}`, (cost) => ({
      ...cost,
      kp: { ...cost.kp, hidden: cost.kp.hidden?.filter(isGone) ?? [] },
    }));
  }
  const names = Object.values(gone);
  if (names.length > 0) {
    const text = `Выбрано для позиций, которых в смете больше нет: ${names.join('; ')}`;
    add('cost|gone', text, (cost) => ({
      ...cost,
      choices: Object.fromEntries(Object.entries(cost.choices).filter(([key]) => !isGone(key))),
      kp: { ...cost.kp, ...(cost.kp.hidden && { hidden: cost.kp.hidden.filter((key) => !isGone(key)) }) },
    }));
  }
  return found;
}
