// The company record for every part of the page that prints or asks for it.
import { createContext, useContext } from 'react';
import type { CompanyBrand } from '../../core/proposal/company.ts';

export interface BrandInPage {
  brand: CompanyBrand;
  /** Opens the settings of the company. */
  edit?: () => void;
}

export const BrandContext = createContext<BrandInPage>({ brand: {} });

export function useBrand(): BrandInPage {
  return useContext(BrandContext);
}
