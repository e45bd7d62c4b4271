import { catalogByKey } from '../../../core/data/catalog.ts';
import type { EditorProps } from '../editor.ts';
import { StorageNote } from '../storage/StorageNote.tsx';
import { ProductCard } from './ProductCard.tsx';
import { ProductPicker } from './ProductPicker.tsx';
import { ProductProcessing } from './ProductProcessing.tsx';
import { PurposeAndRegime } from './PurposeAndRegime.tsx';

/** The step "Продукт и режим" of a room: what is stored, how cold, and how it comes in. */
export function ProductStep({ editor }: EditorProps) {
  const { input } = editor.room;
  const room = { input, update: editor.editRoom };
  const [load] = input.products;
  const product = catalogByKey.get(load?.key ?? '');
  return (
    <>
      <PurposeAndRegime {...room} />
      <ProductPicker {...room} />
      {load && <ProductProcessing {...room} editor={editor} load={load} />}
      {load && editor.has('storage') && <StorageNote editor={editor} />}
      {product && <ProductCard product={product} tRoom={input.room.tRoom} />}
    </>
  );
}
