import { catalogByKey } from '../../../core/data/catalog.ts';
import type { EditorProps } from '../editor.ts';
import { StorageNote } from '../storage/StorageNote.tsx';
import { ProductInfo } from './ProductInfo.tsx';
import { ProductPicker } from './ProductPicker.tsx';
import { ProductProcessing } from './ProductProcessing.tsx';
import { PurposeRegime } from './PurposeRegime.tsx';

/** The step "Продукт и режим" of a room: what is stored, how cold, and how it comes in. */
export function ProductStep({ editor }: EditorProps) {
  const { input } = editor.room;
  const room = { input, update: editor.editRoom };
  const [load] = input.products;
  const product = catalogByKey.get(load?.key ?? '');
  return (
    <>
      <PurposeRegime {...room} />
      <ProductPicker {...room} />
      {load && <ProductProcessing {...room} editor={editor} load={load} />}
      {load && editor.has('storage') && <StorageNote editor={editor} />}
      {product && <ProductInfo item={product} tRoom={input.room.tRoom} />}
    </>
  );
}
