import { useEffect, useState } from 'react';
import type { CompanyBrand } from '../../core/proposal/company.ts';
import { PROJECTS_DIR_EVENT } from '../store/events.ts';
import { loadBrand, saveBrand } from './companyParts.ts';
import { pullCompany, touchCompany } from './companySync.ts';
import { readPricesAnew } from './prices.ts';

/**
 * The company record, and how it is changed: stored, and passed on to the firm's other computers. False when there is
 * no room for it; then nothing has changed.
 */
export function useCompanyBrand(): [
  brand: CompanyBrand,
  edit: (change: (brand: CompanyBrand) => CompanyBrand) => boolean,
] {
  const [brand, setBrand] = useState(loadBrand);
  useEffect(() => {
    const read = () => {
      setBrand(loadBrand());
      readPricesAnew();
    };
    pullCompany().then((taken) => taken && read());
    window.addEventListener(PROJECTS_DIR_EVENT, read); // another folder brings its own settings
    return () => window.removeEventListener(PROJECTS_DIR_EVENT, read);
  }, []);
  const edit = (change: (brand: CompanyBrand) => CompanyBrand) => {
    const next = change(loadBrand());
    if (!saveBrand(next)) return false;
    setBrand(next);
    touchCompany();
    return true;
  };
  return [brand, edit];
}
