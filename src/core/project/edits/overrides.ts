// What the engineer has set by hand over a value that the program would work out itself, and the way back.
import { defrostFollowsCooler, fansFollowCooler } from '../../coolers/settings.ts';
import type {
  BuildSettings,
  Chamber,
  ChamberInput,
  EquipmentInput,
  LoadId,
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

type Found = Omit<ManualOverride, 'where' | 'chamberId' | 'reset'> & {
  /** Puts the automatic value back, on a copy of the room's input. */
  reset: (input: ChamberInput) => void;
};

function ofChamber({ id, name, input }: Chamber, project: ProjectState): ManualOverride[] {
  const found = [
    ...beyondWalls(input),
    ...(isCooled(input)
      ? [...ofBalance(input, id, project), ...ofCooling(input), ...ofUnit(input, id, project)]
      : []),
    ...ofGoods(input),
  ];
  return found.map(({ key, screen, text, reset }) => ({
    key: `${id}|${key}`,
    where: name,
    chamberId: id,
    screen,
    text,
    reset: (project) => editChamberInput(project, id, reset),
  }));
}

function beyondWalls({ surfaces }: ChamberInput): Found[] {
  return surfaces
    .filter(({ manual }) => manual)
    .map(({ id }) => ({
      key: `beyond|${id}`,
      screen: 'walls',
      text: `${SURFACE_LABELS[id]}: что за ней и t заданы вручную, не по плану`,
      reset: (input) => delete surfaceOf(input, id)?.manual,
    }));
}

/** Loads that were switched off, or set to a number. */
function ofBalance({ disabled, overrides = {} }: ChamberInput, id: string, project: ProjectState): Found[] {
  if (disabled.length + Object.keys(overrides).length === 0) return [];
  const { loads } = balanceOf(project, id);
  const found = (
    key: string,
    done: string,
    isMeant: (load: LoadId) => boolean,
    reset: Found['reset'],
  ): Found[] => {
    const titles = loads.filter((load) => isMeant(load.id)).map(({ title }) => `«${title}»`);
    const text = `${done} в тепловом балансе: ${titles.join(', ')}`;
    return titles.length > 0 ? [{ key, screen: 'product', text, reset }] : [];
  };
  return [
    ...found(
      'loads',
      'Выключено',
      (load) => disabled.includes(load),
      (input) => {
        input.disabled = [];
      },
    ),
    ...found(
      'loadsKw',
      'Задано вручную',
      (load) => typeof overrides[load] === 'number',
      (input) => delete input.overrides,
    ),
  ];
}

function ofCooling({ fans, defrost, equipment = {} }: ChamberInput): Found[] {
  const found: Found[] = [];
  if (!fansFollowCooler(fans)) {
    found.push({
      key: 'fans',
      screen: 'coolers',
      text: 'Вентиляторы в балансе заданы вручную, не по подобранным ВО',
      reset: (input) => {
        input.fans.manual = false;
      },
    });
  }
  if (!defrostFollowsCooler(defrost)) {
    found.push({
      key: 'defrost',
      screen: 'coolers',
      text: 'Оттайка в балансе задана вручную, не по подобранным ВО',
      reset: (input) => {
        input.defrost.manual = false;
      },
    });
  }
  const placed = (key: string, field: keyof EquipmentInput, text: string): Found => ({
    key,
    screen: 'plan',
    text,
    reset: (input) => delete input.equipment?.[field],
  });
  if (equipment.coolers?.length) {
    found.push(placed('coolersAt', 'coolers', 'Воздухоохладители расставлены вручную'));
  }
  if (equipment.outdoorUnit) {
    found.push(placed('unitAt', 'outdoorUnit', 'Место агрегата задано вручную'));
  }
  if (equipment.condenserSpot) {
    found.push(placed('condAt', 'condenserSpot', 'Место выносного конденсатора задано вручную'));
  }
  return found;
}

/** What was typed for pipes and refrigerant stays when the room grows: beside it stands what the program would take. */
function ofUnit({ equipment }: ChamberInput, id: string, project: ProjectState): Found[] {
  const { pipeAuto, pipeLength, chargeKg = 0 } = equipmentOf(equipment);
  const found: Found[] = [];
  if (pipeAuto === false) {
    found.push({
      key: 'pipe',
      screen: 'equipment',
      text: `Длина трассы задана вручную: ${decimalText(pipeLength)} м, по плану ${num(planOfRoom(project, id).routeM, 1)} м`,
      reset: (input) => delete input.equipment?.pipeAuto,
    });
  }
  if (chargeKg > 0) {
    found.push({
      key: 'charge',
      screen: 'equipment',
      text: `Заправка задана вручную: ${decimalText(chargeKg)} кг, по оценке ${num(systemOf(project, id).design.charge.kg, 1)} кг`,
      reset: (input) => delete input.equipment?.chargeKg,
    });
  }
  return found;
}

function ofGoods({ storage, panelsOff = [] }: ChamberInput): Found[] {
  const found: Found[] = [];
  if (storage?.massManual) {
    found.push({
      key: 'storageMass',
      screen: 'storage',
      text: 'Масса на хранении задана вручную, не по расстановке',
      reset: (input) => delete input.storage?.massManual,
    });
  }
  if (storage?.tareManual) {
    found.push({
      key: 'storageTare',
      screen: 'storage',
      text: 'Тара в балансе задана вручную, не по местам хранения',
      reset: (input) => delete input.storage?.tareManual,
    });
  }
  if (panelsOff.length > 0) {
    found.push({
      key: 'panelsOff',
      screen: 'panels',
      text: `Убраны из раскроя и сметы: ${panelsOff.map((id) => SURFACE_LABELS[id]).join(', ')}`,
      reset: (input) => delete input.panelsOff,
    });
  }
  return found;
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
