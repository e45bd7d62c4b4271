import type { CompanyBrand } from '../../core/proposal/company.ts';

export interface SettingsSectionProps {
  brand: CompanyBrand;
  /** Takes and stores a changed company record. */
  onBrand: (brand: CompanyBrand) => void;
  /** Runs what makes another folder the projects folder; gives the path, or nothing when it was given up. */
  onFolder: (move: () => Promise<string>) => Promise<string | undefined>;
}
