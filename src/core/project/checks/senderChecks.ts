import { type CompanyBrand, kpCompanyName } from '../../proposal/company.ts';
import { DEFAULT_KP } from '../../proposal/kpDefaults.ts';
import type { ProjectState } from '../../records.ts';
import { type Remark, remark } from '../../remark.ts';

/** The customer has to see from whom a proposal is. The company belongs to no project, so only the editor asks. */
export function senderChecks({ cost }: Pick<ProjectState, 'cost'>, brand: CompanyBrand): Remark[] {
  if (kpCompanyName(cost?.kp ?? DEFAULT_KP, brand) || brand.logo) return [];
  return [remark('noSender', 'в КП не названо, от кого оно: заполните «Настройки → Компания»')];
}
