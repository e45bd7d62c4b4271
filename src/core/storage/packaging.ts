// The packaging that goods arrive in, where the engineer and not the layout of the goods says it. Every function
// changes the input it is given: hand it a copy.
import { packagingMaterials } from '../data/tbal/tables.ts';
import type { ChamberInput } from '../records.ts';
import { resolveStorage } from './stackKinds.ts';

/** Sets the material of the packaging. An empty name: the goods come without packaging. */
export function setPackagingMaterial(input: ChamberInput, name: string): void {
  const material = packagingMaterials.find((one) => one.name === name);
  const mass = input.packaging[0]?.mass ?? 0;
  input.packaging = material ? [{ material: name, cp: material.cp, mass, tIn: 0, tOut: 0 }] : [];
  keepByHand(input);
}

export function setPackagingMass(input: ChamberInput, mass: number): void {
  const [packaging] = input.packaging;
  if (packaging) packaging.mass = mass;
  keepByHand(input);
}

/** Packaging arrives and leaves as warm as what is in it. */
export function followProduct({ products, packaging }: ChamberInput): void {
  const [product] = products;
  const [first] = packaging;
  if (product && first) Object.assign(first, { tIn: product.tIn, tOut: product.tOut });
}

/** Whether the layout of the goods says what they arrive in. */
export function isPackedByLayout({ storage }: Pick<ChamberInput, 'storage'>): boolean {
  return storage !== undefined && !storage.tareManual && resolveStorage(storage).unit.tareKg > 0;
}

function keepByHand(input: ChamberInput): void {
  followProduct(input);
  if (input.storage) input.storage.tareManual = true;
}
