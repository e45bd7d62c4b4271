import { useEffect, useState } from 'react';
import type { CompanyBrand } from '../../core/proposal/company.ts';
import { useAccount } from '../cloud/accountRecord.ts';
import { PROJECTS_DIR_EVENT } from '../store/events.ts';
import { isCompanyKey, loadBrand, saveBrand } from './companyParts.ts';
import { onCompanyTaken, pullCompany, touchCompany } from './companySync.ts';
import { takePersonOf } from './personOfAccount.ts';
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
  const { email } = useAccount();
  useEffect(() => {
    takePersonOf(email);
    setBrand(loadBrand());
  }, [email]);
  useEffect(() => {
    const read = () => {
      setBrand(loadBrand());
      readPricesAnew();
    };
    const listeners = new AbortController();
    const { signal } = listeners;
    onCompanyTaken(read);
    pullCompany();
    window.addEventListener('focus', pullCompany, { signal }); // a colleague may have loaded a price list
    window.addEventListener(PROJECTS_DIR_EVENT, read, { signal }); // another folder brings its own settings
    // Another window of this browser has changed them.
    window.addEventListener('storage', ({ key }) => isCompanyKey(key) && read(), { signal });
    return () => listeners.abort();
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
