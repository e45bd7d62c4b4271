// The firm that makes the proposals, and its lines in them.
import { memoByRef } from '../memo.ts';
import { onlyText } from '../plainRecords.ts';
import type { CompanyFact, KpState, ProjectMeta, ProjectState } from '../records.ts';

/** The company record. It belongs to no project; every field may be missing. */
export interface CompanyBrand {
  /** Short name, for page footers and title blocks. */
  name?: string;
  /** Full legal name. */
  legal?: string;
  /** Digits only, like `kpp`, `ogrn`, `bik` and `account`. */
  inn?: string;
  kpp?: string;
  ogrn?: string;
  address?: string;
  /** Full name. */
  director?: string;
  directorPost?: string;
  bik?: string;
  account?: string;
  /** Everything about the bank in one line, as it is printed. */
  bank?: string;
  phone?: string;
  email?: string;
  site?: string;
  /** Image as a data URL. */
  logo?: string;
  photos?: CompanyPhoto[];
  facts?: CompanyFact[];
  /** Who works on this computer. */
  person?: CompanyPerson;
  /** The projects folder of this computer. */
  kpFolder?: string;
  /** Country of new projects. */
  country?: string;
  /** Currency of new projects; absent: the country's own. */
  currency?: string;
}

export interface CompanyPhoto {
  /** Image as a data URL. */
  src: string;
  caption: string;
}

export interface CompanyPerson {
  name?: string;
  position?: string;
  phone?: string;
  email?: string;
}

export const MAX_KP_PHOTOS = 3;

/** Name and contacts in one line, for the foot of every sheet. */
export function contactsLine({ name, phone, email, site }: CompanyBrand): string {
  return filled([name, phone, email, site]).join(' · ');
}

/** The block of requisites; "" while there is no more to say than the name. */
export function requisitesText(brand: CompanyBrand): string {
  const title = clean(brand.legal) || clean(brand.name);
  const codes = [numbered('ИНН', brand.inn), numbered('КПП', brand.kpp), numbered('ОГРН', brand.ogrn)];
  const rest = filled([
    filled(codes).join(', '),
    brand.address,
    clean(brand.bank) || bankLine(clean(brand.account), { bic: clean(brand.bik) }),
    filled([brand.phone, brand.email]).join(', '),
  ]);
  return rest.length === 0 ? '' : filled([title, ...rest]).join('\n');
}

/** Who signs under the requisites. */
export function signatory({ director, directorPost }: CompanyBrand): { post: string; name: string } {
  return { post: clean(directorPost) || 'Руководитель', name: initials(clean(director)) };
}

/** The project as its documents name it: where it has no engineer, whoever works at this computer is named. */
export function withEngineer(project: ProjectState, { person }: CompanyBrand): ProjectState {
  const name = clean(person?.name);
  return clean(project.meta.engineer) || !name ? project : { ...project, meta: metaOf(project.meta, name) };
}

/** The same record for an unchanged project: the sheets of its proposal are drawn anew with another one. */
const metaOf = memoByRef((meta: ProjectMeta, engineer: string): ProjectMeta => ({ ...meta, engineer }));

/** Phone and mail of a project's engineer, as far as this computer knows him and `contacts` do not name them. */
export function engineerContacts(
  { engineer }: Pick<ProjectMeta, 'engineer'>,
  { person }: CompanyBrand,
  contacts: string,
): string[] {
  if (!clean(engineer) || clean(engineer) !== clean(person?.name)) return [];
  return filled([person?.phone, person?.email]).filter((text) => !contacts.includes(text));
}

/** "Иванов И. П." of a full name. What does not look like one stays as it is. */
export function initials(name: string): string {
  const trimmed = name.trim();
  const [surname, ...others] = trimmed.split(/\s+/);
  if (others.length === 0 || [surname!, ...others].some((word) => word.length < 2)) return trimmed;
  return [surname, ...others.slice(0, 2).map((word) => `${word[0]!.toUpperCase()}.`)].join(' ');
}

/** Registers write posts in capitals: "ГЕНЕРАЛЬНЫЙ ДИРЕКТОР" becomes "Генеральный директор". */
export function sentenceCase(text: string): string {
  const trimmed = text.trim();
  return trimmed === trimmed.toUpperCase() ? trimmed.slice(0, 1) + trimmed.slice(1).toLowerCase() : trimmed;
}

/** What a register knows of a firm by its tax number; every field may be missing. */
export interface FoundCompany extends Pick<CompanyBrand, (typeof FOUND_FIELDS)[number]> {
  kpp?: string;
  directorPost?: string;
  name?: string;
  /** "ACTIVE" of a firm that works as usual. */
  status?: string;
}

const FOUND_FIELDS = ['inn', 'legal', 'ogrn', 'address', 'director'] as const;

/** The record with the requisites found. The code of an entrepreneur, who has none, must not stay a firm's. */
export function withRequisites({ kpp: _, ...brand }: CompanyBrand, found: FoundCompany): CompanyBrand {
  const text = (field: keyof FoundCompany) => onlyText(found[field]).trim();
  const name = clean(brand.name) || text('name');
  const post = sentenceCase(text('directorPost'));
  const fields = [...FOUND_FIELDS, 'kpp' as const].map((field) => [field, text(field)]);
  return {
    ...brand,
    ...Object.fromEntries(fields.filter(([, value]) => value !== '')),
    ...(post && { directorPost: post }),
    ...(name && { name }),
  };
}

/** A bank as its code leads to it; `corr` is its account with the central bank. */
export interface FoundBank {
  bank?: string;
  bic?: string;
  corr?: string;
}

/** The firm's account and its bank as they are printed. */
export function bankLine(account: string, { bank, bic, corr }: FoundBank): string {
  const parts = [
    numbered('р/с', account.replace(/\s/g, '')),
    numbered('в', bank),
    numbered('БИК', bic),
    numbered('к/с', corr),
  ];
  return filled(parts).join(', ');
}

// A proposal may have contacts and requisites of its own; the company's stand in for missing ones.

export function kpContactsLine({ contacts }: Pick<KpState, 'contacts'>, brand: CompanyBrand): string {
  return clean(contacts) || contactsLine(brand);
}

export function kpRequisitesText({ requisites }: Pick<KpState, 'requisites'>, brand: CompanyBrand): string {
  return clean(requisites) || requisitesText(brand);
}

/** The company's short name; proposals of earlier years have it only in front of their contacts. */
export function kpCompanyName({ contacts }: Pick<KpState, 'contacts'>, brand: CompanyBrand): string {
  return clean(brand.name) || clean(clean(contacts).split(/ [·|] /)[0]);
}

function clean(text: string | undefined): string {
  return text?.trim() ?? '';
}

function filled(texts: (string | undefined)[]): string[] {
  return texts.map(clean).filter((text) => text !== '');
}

function numbered(title: string, code: string | undefined): string {
  return clean(code) && `${title} ${clean(code)}`;
}
