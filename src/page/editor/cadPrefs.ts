// How the engineer has arranged the editor, kept by the browser from one day to the next.
import { useState } from 'react';
import { isNumber, isRecord } from '../../core/plainRecords.ts';
import type { CadPrefs } from '../../core/project/workspace.ts';
import { readJson, writeJson } from '../home/browserStorage.ts';

const CAD_PREFS_KEY = 'nivalocalc.cad';

/** The preferences, and a change of some of them, which is stored at once. */
export function useCadPrefs(): [CadPrefs, (change: Partial<CadPrefs>) => void] {
  const [prefs, setPrefs] = useState(loadCadPrefs);
  return [
    prefs,
    (change) => {
      const next = { ...prefs, ...change };
      writeJson(CAD_PREFS_KEY, next);
      setPrefs(next);
    },
  ];
}

export function loadCadPrefs(): CadPrefs {
  const stored = readJson(CAD_PREFS_KEY);
  if (!isRecord(stored)) return { hidden: {}, views: {}, folded: {} };
  const { hidden, views, folded, sideW, dockH, balance, dock } = stored;
  return {
    hidden: isRecord(hidden) ? hidden : {},
    views: isRecord(views) ? views : {},
    folded: isRecord(folded) ? folded : {},
    ...(isNumber(sideW) && { sideW }),
    ...(isRecord(dockH) && { dockH }),
    ...(typeof balance === 'boolean' && { balance }),
    ...(typeof dock === 'boolean' && { dock }),
  };
}
