import { createContext } from 'react';

/** The file of the open project, relative to the projects folder; absent before its first save. */
export const LinkedFileContext = createContext<string | undefined>(undefined);
