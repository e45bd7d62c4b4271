// The firm's settings as the screens read and change them.
import type { PriceBook, PriceMemory } from '../../core/estimate/priceBook.ts';
import { companyKp, DEFAULT_KP } from '../../core/proposal/kpDefaults.ts';
import type { KpState, PriceChoice, ProjectCost } from '../../core/records.ts';
import { applyCompanyBundle, companyBundle, isCompanyBundle, readPart, writePart } from './companyParts.ts';
import { touchCompany } from './companySync.ts';

// ---------------------------------------------------------------- new projects

/** Remembers a project's markups and rates for the next project. */
export function rememberCostSettings({ settings }: ProjectCost): void {
  if (JSON.stringify(settings) === JSON.stringify(readPart('costSettings'))) return;
  writePart('costSettings', settings);
  touchCompany();
}

/** The terms of new proposals. */
export function companyKpDefaults(): KpState {
  return companyKp({ ...DEFAULT_KP, ...readPart('kp') });
}

export function saveCompanyKp(change: Partial<KpState>): void {
  writePart('kp', companyKp({ ...companyKpDefaults(), ...change }));
  touchCompany();
}

/** The cost record of a new project, made from that of the project open before. */
export function withCompanyDefaults({ settings, kp }: ProjectCost): ProjectCost {
  const own = readPart('kp');
  return {
    settings: structuredClone(readPart('costSettings') ?? settings),
    choices: {},
    kp: own ? { ...kp, ...companyKp(own) } : companyKp(kp),
  };
}

// ---------------------------------------------------------------- prices

export function loadPriceBook(): PriceBook {
  const book = readPart('priceBook');
  return Array.isArray(book?.suppliers) && Array.isArray(book.items) ? book : { suppliers: [], items: [] };
}

/** What the user has to know when the book could not be stored; the caller then keeps it in memory. */
export function savePriceBook(book: PriceBook): string | null {
  if (!writePart('priceBook', book)) {
    return 'Прайс-лист слишком большой для хранилища браузера — он работает до закрытия вкладки.';
  }
  touchCompany();
  return null;
}

export function loadPriceMemory(): PriceMemory {
  return readPart('memory') ?? {};
}

/** Keeps the article chosen for a line, by the line's match key; a choice without one is forgotten. */
export function rememberPrice(key: string, { supplier, sku, included }: PriceChoice): void {
  const { [key]: _, ...others } = loadPriceMemory();
  const choice = { ...(supplier && { supplier }), ...(sku && { sku }), ...(included && { included }) };
  if (writePart('memory', sku || included ? { ...others, [key]: choice } : others)) touchCompany();
}

// ---------------------------------------------------------------- the backup

const BACKUP_KIND = 'kelvora-settings';

/** Text of the backup file. */
export function exportSettings(): string {
  return JSON.stringify({ ...companyBundle(), kind: BACKUP_KIND }, null, 2);
}

/** Takes over a backup file; the page then has to start anew. */
export function importSettings(text: string): void {
  const backup = parsed(text);
  if (!isCompanyBundle(backup, ['brand', 'kp', 'priceBook', 'costSettings'])) {
    throw new Error('Это не файл настроек Кельвора.');
  }
  applyCompanyBundle({ ...backup, updatedAt: new Date().toISOString() });
  touchCompany();
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
