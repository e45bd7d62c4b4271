/*
 * Gives the English wording for how goods are stored: the table across the warehouse and the notes
 * that lead to the stage where it is set.
 */
import type { storage as russian } from '../ru/storage.ts';
import type { Translated } from '../text.ts';

/**
 * In “{t} t” the braces are the value and the second letter is the unit, so a bare number is
 * passed: 120 gives “capacity 120 t.” The column 'storage.col.cap' carries the same unit in its
 * heading.
 */
export const storage: Translated<typeof russian> = {
  'storage.title': 'Storage',
  'storage.noProduct': 'Choose the product first: the load per place and the packaging depend on it.',
  'storage.toProduct': 'Product and mode',
  'storage.summary': 'Storage across the warehouse',
  'storage.noCooled': 'No cooled chambers — nothing to store in.',
  'storage.col.room': 'Chamber',
  'storage.col.kind': 'Method and places',
  'storage.col.cap': 't',
  'storage.unset': 'not set',
  'storage.total': 'Total',
  'storage.stored': 'Stored mass in the calculation (by layout and fill): {t} t.',
  'storage.pick':
    'Pick a chamber in the list or on the plan to set the storage method, packaging and aisles.',
  'storage.note.set': 'Storage: {kind}, capacity {t} t.',
  'storage.note.unset':
    'How the product is stored (bins, pallets, racks) — stored mass and packaging will follow the layout.',
  'storage.note.edit': 'Change on the “Storage” stage',
  'storage.note.add': 'Set on the “Storage” stage',
  'storage.note.mass': 'by layout — “Storage” stage',
};
