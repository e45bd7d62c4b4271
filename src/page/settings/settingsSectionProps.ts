import type { CompanyBrand } from '../../core/proposal/company.ts';

export interface SettingsSectionProps {
  brand: CompanyBrand;
  /**
   * Changes the newest company record and stores it: what was typed while a picture was being read must stay. Says
   * itself when there is no room for it, and then changes nothing.
   */
  onBrand: (change: (brand: CompanyBrand) => CompanyBrand) => void;
  /** Has to be told of everything else that is stored: false when there was no room. */
  onStored: (isStored: boolean) => void;
  /** Runs what makes another folder the projects folder; gives the path, or nothing when it was given up. */
  onFolder: (move: () => Promise<string>) => Promise<string | undefined>;
}
