import { Combobox } from '@base-ui/react/combobox';
import { type RefObject, useContext, useRef, useState } from 'react';
import type { LineRow } from '../../../core/estimate/estimateTable.ts';
import { BY_HAND, type PriceOption } from '../../../core/estimate/priceOptions.ts';
import { currencySign } from '../../../core/text/region.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { classes } from '../../kit/classes.ts';
import field from '../../kit/fields/Field.module.css';
import { NumberInput } from '../../kit/fields/NumberField.tsx';
import heard from '../../kit/heard.module.css';
import popup from '../../kit/popup.module.css';
import styles from './PriceCell.module.css';
import { type PriceDesk, PriceDeskContext } from './priceDesk.ts';

/** The price of a line: a text until it is pressed, which costs nothing for a thousand lines. */
export function PriceCell({ row }: { row: LineRow }) {
  const desk = useContext(PriceDeskContext);
  const [wasPressed, setPressed] = useState(false);
  const [isTyping, setTyping] = useState(false);
  const typed = useRef<HTMLInputElement>(null);
  if (!desk || row.isShare) return row.price;
  const isTyped = row.typed !== undefined || isTyping;
  const text = isTyped ? 'Цена вручную' : row.price;
  const look = { className: styles.price, 'data-auto': row.isAuto || undefined };
  return (
    <>
      {wasPressed ? (
        <PriceList
          row={row}
          desk={desk}
          text={text}
          look={look}
          typed={typed}
          onType={() => setTyping(true)}
        />
      ) : (
        <button type="button" aria-haspopup="listbox" {...look} onClick={() => setPressed(true)}>
          {text}
        </button>
      )}
      {isTyped && (
        <NumberInput
          ref={typed}
          aria-label={`Цена вручную: ${row.title}`}
          className={styles.typed}
          onBlur={() => setTyping(false)}
          value={row.typed ?? Number.NaN}
          unit={`${currencySign()}/${row.unit} с НДС`}
          range={[0, 1e9]}
          onChange={(gross) => desk.type(row.key, gross)}
        />
      )}
      {row.chosenFor && (
        <p className={styles.chosenFor}>
          {row.chosenFor}{' '}
          <LinkButton aria-label={`цена верна: ${row.title}`} onClick={() => desk.confirm(row.key)}>
            цена верна
          </LinkButton>
        </p>
      )}
    </>
  );
}

interface PriceListProps {
  row: LineRow;
  desk: PriceDesk;
  text: string;
  look: object;
  /** The field of a price typed by hand, while there is one. */
  typed: RefObject<HTMLInputElement | null>;
  onType: () => void;
}

/** The list of a line's prices, which opens as it appears. */
function PriceList({ row: { key, title }, desk, text, look, typed, onType }: PriceListProps) {
  const [isOpen, setOpen] = useState(true);
  const [search, setSearch] = useState('');
  const options = isOpen ? desk.offer(key, search) : [];
  const pick = (option: PriceOption | null) => {
    if (!option) return;
    if (option.id === BY_HAND) onType();
    if (!option.isOn && (option.choice || option.id !== BY_HAND)) desk.choose(key, option.choice);
  };
  return (
    <Combobox.Root
      items={options}
      filter={null}
      open={isOpen}
      onOpenChange={setOpen}
      inputValue={search}
      onInputValueChange={setSearch}
      value={options.find(({ isOn }) => isOn) ?? null}
      onValueChange={pick}
      itemToStringLabel={(option) => option.title}
      isItemEqualToValue={(a, b) => a.id === b.id}
      autoHighlight
    >
      <Combobox.Trigger {...look}>{text}</Combobox.Trigger>
      <Combobox.Portal>
        <Combobox.Positioner className={popup.positioner} align="start" sideOffset={4}>
          <Combobox.Popup
            className={classes(popup.popup, styles.list)}
            aria-label={`Цена: ${title}`}
            // Whoever has just chosen to type a price does so.
            finalFocus={() => typed.current ?? true}
          >
            {/* Without price lists there is nothing to search, but the arrow keys need a place. */}
            <span className={desk.hasPriceLists() ? field.box : heard.heard}>
              <Combobox.Input
                className={field.input}
                placeholder="поиск в прайсе…"
                readOnly={!desk.hasPriceLists()}
                spellCheck={false}
              />
            </span>
            <Combobox.Empty className={popup.empty}>В прайсах такого нет.</Combobox.Empty>
            <Combobox.List>
              {(option: PriceOption) => (
                <Combobox.Item key={option.id} value={option} className={popup.item}>
                  {option.title}
                </Combobox.Item>
              )}
            </Combobox.List>
          </Combobox.Popup>
        </Combobox.Positioner>
      </Combobox.Portal>
    </Combobox.Root>
  );
}
