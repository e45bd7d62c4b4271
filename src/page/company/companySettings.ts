// The firm's settings as the screens read and change them.
import { DEFAULT_COST_SETTINGS } from '../../core/estimate/cost.ts';
import { isEqualRecord, isRecord, parseJson } from '../../core/plainRecords.ts';
import { deepMerge, withChange } from '../../core/project/file/merge.ts';
import { companyKp, DEFAULT_KP } from '../../core/proposal/kpDefaults.ts';
import type { CostSettings, KpState, ProjectCost } from '../../core/records.ts';
import {
  applyCompanyBundle,
  companyBundle,
  isCompanyBundle,
  readPart,
  withFolderOfHere,
  writePart,
} from './companyParts.ts';
import { touchCompany } from './companySync.ts';

// ---------------------------------------------------------------- new projects

/**
 * Remembers the markups and rates that somebody has just changed in a project for the next one. The others may be those
 * of an older project: the firm keeps its own.
 */
export function rememberCostSettings(before: CostSettings, after: CostSettings): void {
  if (isEqualRecord(before, after)) return;
  const known = readPart('costSettings') ?? before;
  writePart('costSettings', withChange(known, before, after), known);
  touchCompany();
}

/** The firm's markups and rates; nothing until somebody has changed one. */
export function firmCostSettings(): CostSettings | undefined {
  return readPart('costSettings');
}

/**
 * Undo and redo in a project from one state of its settings to another, where the firm had `then`: what was remembered
 * for the step goes back, too. Others may have changed something else since.
 */
export function returnCostSettings(
  then: CostSettings | undefined,
  before: CostSettings,
  after: CostSettings,
): void {
  const known = firmCostSettings();
  // The step made this of what the firm had.
  const changed = then ? withChange(then, after, before) : before;
  const next = isEqualRecord(known, changed) ? then : withChange(known, changed, then ?? after);
  if (isEqualRecord(known, next)) return;
  writePart('costSettings', next, known);
  touchCompany();
}

/** The terms of new proposals. */
export function companyKpDefaults(): KpState {
  return companyKp({ ...DEFAULT_KP, ...readPart('kp') });
}

/** Stores changed terms of new proposals; false when there is no room for them. */
export function saveCompanyKp(change: Partial<KpState>): boolean {
  const known = companyKpDefaults();
  const isStored = writePart('kp', companyKp({ ...known, ...change }), known);
  if (isStored) touchCompany();
  return isStored;
}

/** The cost record of a new project, made from that of the project open before. */
export function withCompanyDefaults({ settings, kp }: ProjectCost): ProjectCost {
  const stored = readPart('kp');
  const own = stored && companyKp(stored);
  const ownSettings = readPart('costSettings');
  return {
    settings: structuredClone(ownSettings ? deepMerge(DEFAULT_COST_SETTINGS, ownSettings) : settings),
    choices: {},
    remembered: {},
    kp: own ? { ...kp, ...own, ...(own.usual && { usual: { ...kp.usual, ...own.usual } }) } : companyKp(kp),
  };
}

// ---------------------------------------------------------------- the backup

const BACKUP_KIND = 'kelvora-settings';

/** Text of the backup file. */
export function exportSettings(): string {
  return JSON.stringify({ ...companyBundle(), kind: BACKUP_KIND }, null, 2);
}

/** Takes over a backup file; the page then has to start anew. */
export function importSettings(text: string): void {
  const backup = parseJson(text);
  if (!isCompanyBundle(backup, ['brand', 'kp', 'priceBook', 'costSettings'])) {
    throw new Error('Это не файл настроек Кельвора.');
  }
  const { brand } = backup;
  const isStored = applyCompanyBundle({
    ...backup,
    ...(isRecord(brand) && { brand: withFolderOfHere(brand) }),
    updatedAt: new Date().toISOString(),
  });
  touchCompany();
  if (!isStored) throw new Error('Файл загружен не весь: в хранилище программы нет места.');
}
