// What the proposal says of the firm.
import { kpRequisitesText } from '../../../core/proposal/company.ts';
import { kpCompanyFacts } from '../../../core/proposal/kpDefaults.ts';
import type { ProposalInHand } from '../proposalInHand.ts';

export function companyTold({ kp, brand }: Pick<ProposalInHand, 'kp' | 'brand'>) {
  const benefits = kp.pitch?.benefits ?? [];
  const facts = kpCompanyFacts(kp, brand);
  const photos = kp.photos === false ? [] : (brand.photos ?? []).filter(({ src }) => src);
  return {
    benefits,
    facts,
    photos,
    hasReasons: benefits.length + facts.length + photos.length > 0,
    requisites: kpRequisitesText(kp, brand),
  };
}
