import { objectTypeOf } from '../../core/project/objectTypes.ts';
import { translate } from '../kit/texts/translate.ts';

export function objectTypeTitle(id: string | undefined): string {
  return translate(`objtype.${objectTypeOf(id).id}`);
}

export function objectTypeDesc(id: string | undefined): string {
  return translate(`objtype.${objectTypeOf(id).id}.desc`);
}
