// How the engineer has arranged the editor, kept by the browser from one day to the next.
import { useEffect, useState } from 'react';
import { isNumber, isRecord } from '../../core/plainRecords.ts';
import type { StageId } from '../../core/project/objectTypes.ts';
import { HIDDEN_LAYERS_DEFAULT, type ViewId } from '../../core/project/workspace.ts';
import type { ScreenId } from '../../core/screens.ts';
import { readJson, writeJson } from '../kit/browserStorage.ts';

const CAD_PREFS_KEY = 'nivalocalc.cad';

export interface CadPrefs {
  /** Hidden layers by stage; a stage without an entry hides those of the default. */
  hidden: Partial<Record<StageId, readonly string[]>>;
  views: Partial<Record<StageId, ViewId>>;
  /** Stages whose panel of properties is folded. */
  folded: Partial<Record<StageId, boolean>>;
  /** Width of the panel of properties, px. */
  sideW?: number;
  /** The heat balance is open. */
  balance?: boolean;
  /** Screens whose table under the picture is folded. */
  foldedDocks?: Partial<Record<ScreenId, boolean>>;
  /** Height of that table by stage, px. */
  dockH?: Partial<Record<StageId, number>>;
}

export function hiddenLayersOf({ hidden }: CadPrefs, stage: StageId): readonly string[] {
  return hidden[stage] ?? HIDDEN_LAYERS_DEFAULT[stage];
}

/** New preferences by key; undefined goes back to what holds without one. */
export type PrefsChange = { [Key in keyof CadPrefs]?: CadPrefs[Key] | undefined };

export function useCadPrefs(): [CadPrefs, (change: PrefsChange) => void] {
  const [prefs, setPrefs] = useState(loadCadPrefs);
  useEffect(() => {
    writeJson(CAD_PREFS_KEY, prefs);
  }, [prefs]);
  const change = (values: PrefsChange) =>
    setPrefs((now) => {
      const entries = Object.entries({ ...now, ...values }).filter(([, value]) => value !== undefined);
      return Object.fromEntries(entries) as unknown as CadPrefs;
    });
  return [prefs, change];
}

export function loadCadPrefs(): CadPrefs {
  const stored = readJson(CAD_PREFS_KEY);
  if (!isRecord(stored)) return { hidden: {}, views: {}, folded: {} };
  const { hidden, views, folded, sideW, dockH, balance, foldedDocks } = stored;
  return {
    hidden: isRecord(hidden) ? hidden : {},
    views: isRecord(views) ? views : {},
    folded: isRecord(folded) ? folded : {},
    ...(isNumber(sideW) && { sideW }),
    ...(isRecord(dockH) && { dockH }),
    ...(typeof balance === 'boolean' && { balance }),
    ...(isRecord(foldedDocks) && { foldedDocks }),
  };
}
