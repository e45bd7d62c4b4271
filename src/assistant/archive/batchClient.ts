import type Anthropic from '@anthropic-ai/sdk';
import { patientFetch } from '../patientFetch.ts';
import { vendorClient } from '../vendor.ts';

/** The vendor's client for batches, each of up to 150 MB; nothing without a key. */
export function batchClient(): Promise<Anthropic | undefined> {
  return vendorClient(patientFetch);
}
