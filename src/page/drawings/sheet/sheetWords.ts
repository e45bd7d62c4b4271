import { createContext } from 'react';

/** Puts the texts of a sheet in the words of its object. */
export const SheetWords = createContext((text: string) => text);
