/*
 * Hands the edits of the open project down to the components below a provider.
 */
import { createContext, useContext } from 'react';
import type { AssistantEdits } from '../project/assistantEdits.ts';

/** How answers reach the open project. */
export const AssistantEditsContext = createContext<AssistantEdits | undefined>(undefined);

/**
 * Needs a provider above it; without one the value is undefined.
 */
export function useAssistantEdits(): AssistantEdits {
  return useContext(AssistantEditsContext)!;
}
