import type { ProductLoad } from '../../../core/records.ts';
import type { RoomInputProps } from '../roomInput.ts';

/** A part of the step that is about the room's product. */
export interface ProductProps extends RoomInputProps {
  load: ProductLoad;
  /** Changes the stored record of the product. */
  change: (values: Partial<ProductLoad>) => void;
}
