import { productOf } from '../../../core/project/edits/usualValues.ts';
import { followProduct } from '../../../core/storage/packaging.ts';
import type { EditorProps } from '../editor.ts';
import type { RoomInputProps } from '../roomInput.ts';
import { StorageNote } from '../storage/StorageNote.tsx';
import { ProductInfo } from './ProductInfo.tsx';
import { ProductPicker } from './ProductPicker.tsx';
import { ProductProcessing } from './ProductProcessing.tsx';
import { PurposeRegime } from './PurposeRegime.tsx';

/** The step "Продукт и режим" of a room: what is stored, how cold, and how it comes in. */
export function ProductStep({ editor }: EditorProps) {
  const { input } = editor.room;
  const update: RoomInputProps['update'] = (change) =>
    editor.editRoom((stored) => {
      change(stored);
      // Purpose, regime and product each decide how warm the goods come and go.
      followProduct(stored);
    });
  const room = { input, update };
  const [load] = input.products;
  const product = productOf(input);
  return (
    <>
      <PurposeRegime {...room} />
      <ProductPicker {...room} />
      {load && <ProductProcessing {...room} editor={editor} load={load} />}
      {load && editor.has('storage') && <StorageNote editor={editor} />}
      {product && <ProductInfo item={product} input={input} />}
    </>
  );
}
