// Who works on this computer, for each account that was signed in here.
import { isRecord, onlyText } from '../../core/plainRecords.ts';
import type { CompanyPerson } from '../../core/proposal/company.ts';
import { readJson, writeJson } from '../kit/browserStorage.ts';
import { loadBrand, saveBrand } from './companyParts.ts';

const KEY = 'kelvora:persons';

/** Puts the person of an account into the company record; one that is new here begins without a name. */
export function takePersonOf(account: string): void {
  const stored = readJson(KEY);
  const { now, others } = isRecord(stored) ? stored : {};
  const last = onlyText(now);
  if (account === '' || account === last) return;
  const { person, ...brand } = loadBrand();
  const known = new Map(Object.entries(isRecord(others) ? (others as Record<string, CompanyPerson>) : {}));
  // Until now nobody has noted whose name it is: he who signs in first has typed it.
  if (last !== '') {
    const own = known.get(account);
    if (!saveBrand({ ...brand, ...(own && { person: own }) })) return;
    if (person) known.set(last, person);
  }
  known.delete(account);
  writeJson(KEY, { now: account, others: Object.fromEntries(known) });
}
