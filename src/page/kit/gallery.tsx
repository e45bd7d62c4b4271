// Every piece of the kit in its states, for whoever changes one: `npm run dev`, then /kit/gallery.html.
import { type ReactNode, useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { AppLogo } from './AppLogo.tsx';
import { ask, tell } from './ask.tsx';
import './base.css';
import { Button, IconButton, LinkButton } from './Button.tsx';
import { ContextMenu } from './ContextMenu.tsx';
import { DataTable } from './DataTable.tsx';
import { Dialog } from './Dialog.tsx';
import { Estimated } from './Estimated.tsx';
import { CommitNumberField } from './fields/CommitNumberField.tsx';
import { ByHand, FieldSection, FieldStack } from './fields/Field.tsx';
import { NumberField, NumberInput } from './fields/NumberField.tsx';
import { RenameInput } from './fields/RenameInput.tsx';
import { SelectField, SelectInput } from './fields/SelectField.tsx';
import { SuggestField } from './fields/SuggestField.tsx';
import { CheckBox, Segmented, Slider, Switch } from './fields/Switches.tsx';
import { TextAreaField, TextField } from './fields/TextField.tsx';
import styles from './gallery.module.css';
import { HeaderMenu } from './HeaderMenu.tsx';
import { Icon } from './Icon.tsx';
import { ICONS, type IconName } from './icons.ts';
import { LayerList } from './LayerList.tsx';
import { Note } from './Note.tsx';
import { Overlays } from './Overlays.tsx';
import { PanZoom } from './PanZoom.tsx';
import { PropsPanel } from './PropsPanel.tsx';
import { printWhenReady } from './print/printWhenReady.ts';
import { SamplePrintout } from './print/SamplePrintout.tsx';
import { TabBoundary } from './TabBoundary.tsx';
import { TableDock } from './TableDock.tsx';
import { StepTabs, Tabs } from './Tabs.tsx';
import tableStyles from './table.module.css';

/**
 * Choices shared by the selects here, in the table and in the dialog; a plain entry may stand
 * beside groups. The samples pass 'brick' and 'pir' as values, so both have to stay in the list.
 */
const BASES = [
  { value: '', title: '—' },
  {
    group: 'Бетон и кирпич',
    options: [
      { value: 'concrete', title: 'Железобетон' },
      { value: 'brick', title: 'Кирпич керамический полнотелый' },
    ],
  },
  { group: 'Панели', options: [{ value: 'pir', title: 'Сэндвич-панель здания ПИР' }] },
];
/**
 * Towns and regions are paired by index, so both lists must keep the same order and length: 'Орёл'
 * at index 2 gets 'Орловская область'. 'Ростов' is also the beginning of 'Ростов-на-Дону', which
 * gives two towns for the same typed letters.
 */
const TOWNS = ['Краснодар', 'Красноярск', 'Орёл', 'Ростов-на-Дону', 'Ростов'].map((value, i) => ({
  value,
  about: [
    'Краснодарский край',
    'Красноярский край',
    'Орловская область',
    'Ростовская область',
    'Ярославская область',
  ][i],
}));

/**
 * Shows the fields in their states. Some are live and keep their value here; those with an empty
 * `onChange` are there for their look and keep the value written in the markup. «Длина» and
 * «Ширина» share one `length`, so a change accepted from either reaches both, and the output
 * beside the section title as well.
 */
function Fields() {
  const [length, setLength] = useState(12.5);
  // Lets code outside React change the length while the fields are on the page, for instance by
  // `window.dispatchEvent(new CustomEvent('gallery:length', { detail: 20 }))`. The empty
  // dependency list is enough because a state setter stays the same function between renders.
  useEffect(() => {
    // The cast is needed because listeners for event names unknown to the DOM types get a plain
    // `Event`, which has no `detail`.
    const change = (event: Event) => setLength((event as CustomEvent<number>).detail);
    window.addEventListener('gallery:length', change);
    // It must be given the same function that was added; another one with the same body would
    // leave the listener in place after unmounting.
    return () => window.removeEventListener('gallery:length', change);
  }, []);
  // The number and whose choice it is are set in one go, so they can't disagree. Typing 50 gives
  // `{ kw: 50, manual: true }` and `auto` turns false; going back to automatic restores 41.2
  // together with `manual: false`.
  const [cooling, setCooling] = useState({ kw: 41.2, manual: false });
  // Starts as NaN, a number field with no number in it; the note under the field tells what counts
  // while it is empty.
  const [air, setAir] = useState(Number.NaN);
  // Three selects write this value, but «Основа» alone reads it. The other two are fixed at 'pir'
  // to show the automatic and the manual state side by side.
  const [base, setBase] = useState('brick');
  // `accept` trims the typed text and ignores case, then gives back the spelling of the list: '
  // орёл ' becomes 'Орёл'. Part of a name, such as 'Красно', equals no town and gives undefined.
  const [town, setTown] = useState('Краснодар');
  const [name, setName] = useState('Склад фруктов «Кубань»');
  const [finish, setFinish] = useState('dark');
  // One flag for the fan check box and the switch of panel seams, so a click on either moves both.
  const [on, setOn] = useState(true);
  // A fraction from 0 to 1, not metres. The caption multiplies it by a sample length of 12 m, so
  // 0.3 reads 3.6 м and one step of 0.01 is 0.12 m.
  const [share, setShare] = useState(0.3);
  return (
    <>
      <FieldSection title="Размеры и холод" extra={<output data-testid="length">{length}</output>}>
        <NumberField label="Длина" unit="м" value={length} onChange={setLength} range={[0.5, 300]} />
        <CommitNumberField label="Ширина" unit="м" value={length} onCommit={setLength} range={[0.5, 300]} />
        <NumberField
          label="Холодопроизводительность"
          unit="кВт"
          value={cooling.kw}
          onChange={(kw) => setCooling({ kw, manual: true })}
          auto={!cooling.manual}
          onAuto={() => setCooling({ kw: 41.2, manual: false })}
        />
        <NumberField
          label="Масса на хранении"
          unit="т"
          value={380}
          onChange={() => {}}
          auto={false}
          onAuto={() => {}}
        />
        <NumberField
          label="Кратность воздухообмена"
          unit="1/сут"
          value={air}
          onChange={setAir}
          note="Пустое поле — по объёму камеры: 4,1 в сутки."
        />
        <NumberField label="Приёмка суточного объёма за" unit="ч" value={12} onChange={() => {}} disabled />
        <SelectField label="Основа" value={base} onChange={setBase} options={BASES} />
        <SelectField
          label="Серия ворот"
          value="pir"
          onChange={setBase}
          options={BASES}
          auto
          onAuto={() => {}}
        />
        <SelectField
          label="Хладагент"
          value="pir"
          onChange={setBase}
          options={BASES}
          auto={false}
          onAuto={() => {}}
        />
      </FieldSection>
      <FieldSection title="Тексты и выбор">
        <TextField label="Название" value={name} onChange={setName} />
        <SuggestField
          label="Город"
          value={town}
          onChange={setTown}
          accept={(text) =>
            TOWNS.find(({ value }) => value.toLowerCase() === text.trim().toLowerCase())?.value
          }
          suggestions={TOWNS}
          placeholder="начните вводить город"
          note="Краснодарский край · лето 31 °C, 54 % · пятидневка −16 °C"
        />
        <TextField label="КПП" mono value="231101001" onChange={() => {}} error="В КПП девять цифр." />
        <Segmented
          label="Цвет наружной поверхности"
          value={finish}
          onChange={setFinish}
          options={[
            { value: 'dark', title: 'Тёмная' },
            { value: 'medium', title: 'Средняя' },
            { value: 'light', title: 'Светлая', hint: 'Белая краска, светлый металл' },
          ]}
        />
        <CheckBox label="Вентиляторы — по подобранным ВО" checked={on} onChange={setOn} />
        <CheckBox
          label="Стена существующего здания — сэндвич-панели по ней не ставим, утепление остаётся"
          checked={false}
          onChange={() => {}}
        />
        <CheckBox label="Выключено" checked disabled onChange={() => {}} />
        <Switch label="Швы панелей" checked={on} onChange={setOn} />
        <Slider
          label="Разрез по длине"
          min={0}
          max={1}
          step={0.01}
          value={share}
          onChange={setShare}
          text={`${(share * 12).toFixed(1)} м`}
        />
      </FieldSection>
    </>
  );
}

/** Cannot be drawn for every second room. */
function Panels({ room }: { room: number }) {
  // Thrown while rendering, because an error boundary doesn't catch what an event handler throws.
  // Room 1 is drawn, room 2 fails, room 3 is drawn again.
  if (room % 2 === 0) throw new Error(`нет панелей камеры ${room}`);
  return <span>Раскрой камеры {room}</span>;
}

/**
 * Shows buttons, menus, questions, messages and a dialog. The menu, the question and the renaming
 * report to one `answer`, each replacing what the one before it left, so an outcome can be read on
 * the page or found by the output's test id.
 */
function Controls() {
  // Goes both to the panels and to the boundary's `resetKey`. One press after the failure at room
  // 2 therefore brings room 3 and a new key in the same render; without the key the boundary would
  // have no sign that there is something new to try.
  const [room, setRoom] = useState(1);
  // The dialog is mounted just while this is true. Its `onClose` and the «Отмена» button both set
  // it back to false.
  const [open, setOpen] = useState(false);
  // Puts the rename input in the place of its button until the input reports that it is done.
  const [renaming, setRenaming] = useState(false);
  // Holds text, so what `ask` resolves to passes through `String` first. The state is set after
  // the await, which leaves the old answer visible while the question is open.
  const [answer, setAnswer] = useState('');
  return (
    <>
      <FieldSection title="Кнопки">
        <div className={styles.line}>
          <Button look="main">Создать и открыть</Button>
          <Button icon="plus">Камера</Button>
          <Button look="quiet" icon="doc" title="Технический отчёт, КП и чертежи">
            Документы
          </Button>
          <Button look="danger">Удалить</Button>
          <Button busy>Сохранить</Button>
        </div>
        <div className={styles.line}>
          <Button look="main" disabled>
            Далее
          </Button>
          <Button disabled>Применить</Button>
          <IconButton icon="undo" title="Назад — отменить действие (Ctrl+Z)" />
          <IconButton icon="redo" title="Вперёд — повторить действие" disabled />
          <IconButton icon="spark" title="Помощник" aria-pressed />
          <HeaderMenu
            label="Документы"
            icon="doc"
            items={[
              {
                label: 'Технический отчёт',
                hint: 'PDF · тепловой баланс',
                // No document is made here; the word in the output shows that the menu passed the
                // choice on.
                onClick: () => setAnswer('отчёт'),
              },
              { label: 'КП краткое', hint: 'PDF · 2–4 листа', onClick: () => setAnswer('КП') },
              {
                label: 'Чертежи стройки',
                hint: 'PDF',
                disabled: true,
                title: 'Включите раздел «Стройка»',
                // Nothing to do, as the item is disabled; its `title` tells the user what to
                // switch on first.
                onClick: () => {},
              },
            ]}
          />
        </div>
        <div className={styles.line}>
          <Button onClick={() => setOpen(true)}>Диалог</Button>
          <Button
            onClick={async () =>
              setAnswer(
                String(
                  await ask(
                    'Удалить проект «Склад фруктов»?\n\nФайл уйдёт в папку «.trash» внутри папки проектов — оттуда его можно вернуть.',
                    { ok: 'Удалить', danger: true },
                  ),
                ),
              )
            }
          >
            Вопрос
          </Button>
          <Button onClick={() => tell('Не удалось скопировать: нет места на диске.')}>Сообщение</Button>
          <Button
            icon="doc"
            onClick={() => printWhenReady({ title: 'Образец', content: <SamplePrintout /> })}
          >
            Печать
          </Button>
          {renaming ? (
            <RenameInput
              value="Камера 1"
              onDone={(text) => {
                // Runs whatever the result is, since this is what takes the input away and brings
                // the button back.
                setRenaming(false);
                // The output holds a string, so a result that is no text is spelled out too:
                // undefined would read 'undefined'.
                setAnswer(String(text));
              }}
            />
          ) : (
            <Button onClick={() => setRenaming(true)}>Переименовать</Button>
          )}
          <output data-testid="answer">{answer}</output>
        </div>
        <div className={styles.line}>
          <Button onClick={() => setRoom(room + 1)}>Другая камера</Button>
          <TabBoundary label="Панели" resetKey={room}>
            <Panels room={room} />
          </TabBoundary>
        </div>
      </FieldSection>
      <FieldSection title="Сообщения">
        <Note kind="warn">Дверь выше камеры: 3,2 м при высоте 3 м.</Note>
        <Note kind="error" action={<LinkButton>Выбрать папку</LinkButton>}>
          Папка проектов недоступна: диск отключён.
        </Note>
        <Note kind="ok">Настройки загружены.</Note>
        <Note kind="info">Удалено «Камера 2». Вернуть — Ctrl+Z.</Note>
        <Note>Для пиковой нагрузки: в смену открывается дверь, работают люди, свет и погрузчики.</Note>
      </FieldSection>
      {open && (
        <Dialog
          title="Новый проект"
          onClose={() => setOpen(false)}
          footer={
            <>
              <Button onClick={() => setOpen(false)}>Отмена</Button>
              <Button look="main">Создать и открыть</Button>
            </>
          }
        >
          <FieldStack>
            <TextField
              label="Название проекта *"
              value=""
              onChange={() => {}}
              placeholder="например, Склад фруктов «Кубань»"
              error="Введите название проекта."
            />
            <SelectField label="Основа" value="brick" onChange={() => {}} options={BASES} />
            <TextAreaField label="Примечание" value="" onChange={() => {}} />
          </FieldStack>
        </Dialog>
      )}
    </>
  );
}

/**
 * Shows a table with inputs inside its cells. These have no visible label, so each gets an
 * `aria-label`, and their empty `onChange` keeps them at the sample values.
 */
function Table() {
  // `t` is a number because it goes into a number input, while `kw` is finished text with a
  // decimal comma. `name` is also the React key, so two rows must not share one.
  const rows = [
    { name: 'Стена А (ширина)', t: 31, mm: 120, kw: '1,24', estimated: false },
    { name: 'Стена Б (длина)', t: 5, mm: 120, kw: '0,38', estimated: true },
    { name: 'Пол', t: 16, mm: 100, kw: '12,05', estimated: false },
  ];
  // Index 1, «Стена Б», is the selected row, and it also carries the hand-made mark and the sign
  // of an estimate. The special states can thus be seen together, with plain rows above and below
  // for comparison.
  return (
    <table className={tableStyles.table}>
      <thead>
        <tr>
          <th>Поверхность</th>
          <th>За ней</th>
          <th className={tableStyles.number}>t, °C</th>
          <th className={tableStyles.number}>мм</th>
          <th className={tableStyles.number}>кВт</th>
        </tr>
      </thead>
      <tbody>
        {rows.map((row, i) => (
          <tr key={row.name} aria-selected={i === 1}>
            <td>
              {row.name} {row.estimated && <Estimated />}
            </td>
            <td>
              <SelectInput aria-label="За ней" value="pir" onChange={() => {}} options={BASES} />
              {i === 1 && <ByHand back="по плану" onAuto={() => {}} />}
            </td>
            <td>
              <NumberInput aria-label="t" value={row.t} onChange={() => {}} />
            </td>
            <td className={tableStyles.number}>{row.mm}</td>
            <td className={tableStyles.number}>{row.kw}</td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}

/**
 * Shows a drawing in its pan and zoom frame, with a layer list, a table dock and a context menu
 * around it. What the user does ends up in `said`: a click writes the room's name, an empty spot
 * «мимо», a renaming the new name and a deletion «удалено». The rooms themselves are constant, so
 * renaming or deleting one leaves the drawing as it is.
 */
function Picture() {
  // Holds the ids that are switched off, so an empty list means that each layer is shown, which is
  // what the reset sets. Showing 'units' filters it out, hiding 'dims' appends it. The sample
  // drawing has no such layers; the list alone reacts.
  const [hidden, setHidden] = useState<string[]>(['units']);
  const [open, setOpen] = useState(true);
  // Undefined until the dock reports a height through `onHeight`; no starting height is chosen
  // here.
  const [height, setHeight] = useState<number>();
  // The place and the room of the open menu, or undefined while it is closed. Keeping both in one
  // value means there can't be a menu without a room to rename or delete.
  const [menu, setMenu] = useState<{ x: number; y: number; name: string }>();
  const [said, setSaid] = useState('');
  // Also serves as the `resetKey` of the frame, so switching the sheet on or off changes the key
  // along with the look.
  const [paper, setPaper] = useState(false);
  // The rooms fill 480 × 240 units from the origin. The `viewBox` begins at −20 and is 520 × 280,
  // which leaves a margin of 20 units on each side: −20 + 520 = 500 and −20 + 280 = 260.
  return (
    <section className={styles.canvas}>
      <div className={styles.picture}>
        <PanZoom onEmpty={() => setSaid('мимо')} paper={paper} resetKey={paper}>
          <svg viewBox="-20 -20 520 280">
            <title>План</title>
            {ROOMS.map(({ name, x, w, t }) => (
              // biome-ignore lint/a11y/noStaticElementInteractions: a drawing to try the frame with
              <g
                key={name}
                onClick={() => setSaid(name)}
                onContextMenu={(event) => {
                  // Without this the browser would open its own menu as well.
                  event.preventDefault();
                  // These are pixels of the viewport, unlike `x` and `w` of a room, which are
                  // units of the drawing and change their size on screen with the zoom.
                  setMenu({ x: event.clientX, y: event.clientY, name });
                }}
              >
                <rect
                  data-testid={name}
                  x={x}
                  y={0}
                  width={w}
                  height={240}
                  fill="rgb(91 155 213 / 18%)"
                  stroke="#5b9bd5"
                  strokeWidth={1.25}
                />
                <text x={x + w / 2} y={120} textAnchor="middle" fontSize={13} fill="#e6e9ee">
                  {name}
                </text>
                <text x={x + 6} y={232} fontSize={11} fill="#9aa4b0">
                  {t} °C
                </text>
              </g>
            ))}
          </svg>
        </PanZoom>
        <div className={styles.layers}>
          <LayerList
            layers={[
              { id: 'dims', title: 'Размеры', colour: '#9aa6b2' },
              { id: 'units', title: 'Агрегаты и конденсаторы', colour: '#4d5a68' },
              { id: 'routes', title: 'Холодильные трассы', colour: '#d55e00' },
            ]}
            hidden={hidden}
            onLayer={(id, shown) =>
              setHidden(shown ? hidden.filter((other) => other !== id) : [...hidden, id])
            }
            onReset={() => setHidden([])}
          />
          <Switch label="Лист А3" checked={paper} onChange={setPaper} />
        </div>
        <output className={styles.said} data-testid="said">
          {said}
        </output>
      </div>
      <TableDock
        title="Ограждения · Камера 1"
        open={open}
        onToggle={() => setOpen(!open)}
        height={height}
        onHeight={setHeight}
      >
        <Table />
        <DataTable
          head={['Панель', 'Кол-во', 'Площадь, м²']}
          align="lrr"
          rows={[
            ['Стеновая', 24, '163,20'],
            ['Потолочная', 9, '108,00'],
          ]}
        />
      </TableDock>
      {menu && (
        <ContextMenu
          at={menu}
          info={{ label: `Удалить «${menu.name}»`, note: 'со всех планов, из сметы и КП' }}
          rename={{ name: menu.name, onRename: setSaid }}
          onDelete={() => setSaid('удалено')}
          onClose={() => setMenu(undefined)}
        />
      )}
    </section>
  );
}

/**
 * Rooms side by side in units of the drawing. Each `x` is the sum of the widths before it, 0 + 240
 * = 240 and 240 + 60 = 300, so a changed width means moving the rooms to its right. `name` doubles
 * as React key and test id and has to be unique. Picture stands above this constant but reads it
 * when it renders, not when the module loads.
 */
const ROOMS = [
  { name: 'Камера 1', x: 0, w: 240, t: -18 },
  { name: 'Коридор', x: 240, w: 60, t: 4 },
  { name: 'Камера хранения 2', x: 300, w: 180, t: 2 },
];

/**
 * Puts the whole page together: header, stage tabs, the panel with the fields, the drawing, and
 * the controls with the icons. It keeps the state of the tabs and of the panel; `Fields`,
 * `Picture` and `Controls` keep their own and share nothing through it.
 */
function Gallery() {
  // Undefined means that no width has been chosen; `onReset` goes back to just that instead of to
  // a number.
  const [width, setWidth] = useState<number>();
  const [folded, setFolded] = useState(false);
  // Must be the `id` of one of the tabs. Changing it moves the mark in the bar, while the columns
  // below stay the same for each stage.
  const [stage, setStage] = useState('layout');
  // Works like `stage`, for the smaller tabs at the head of the panel: `Fields` is shown whichever
  // is on.
  const [step, setStep] = useState('coolers');
  // The icons at the end come from the keys of `ICONS`, so a new one appears without a change
  // here. The cast is needed because `Object.keys` is typed as plain strings.
  return (
    <div className={styles.page}>
      <header className={styles.header}>
        <AppLogo />
        <span className={styles.paper}>
          <AppLogo height={36} tone="light" />
        </span>
      </header>
      <Tabs
        look="bar"
        label="Этапы"
        on={stage}
        onTab={setStage}
        tabs={[
          {
            id: 'layout',
            number: 1,
            title: 'Планировка',
            short: 'План',
            warn: 2,
            note: 'Размеры, кровля и место помещений',
          },
          { id: 'mode', number: 2, title: 'Режим и нагрузки', short: 'Режим' },
          { id: 'storage', number: 3, title: 'Складирование', short: 'Хранение' },
          { id: 'envelope', number: 4, title: 'Ограждения и панели', short: 'Стены', warn: 12 },
          { id: 'cost', number: 5, title: 'Смета и КП', short: 'Смета' },
        ]}
      >
        <Button look="quiet">склад 126,4 кВт</Button>
      </Tabs>
      <div className={styles.columns}>
        <PropsPanel
          width={width}
          onWidth={setWidth}
          onReset={() => setWidth(undefined)}
          folded={folded}
          onFold={setFolded}
          head={
            <StepTabs
              on={step}
              onTab={setStep}
              tabs={[
                { id: 'coolers', title: 'Воздухоохладители', warn: 1 },
                { id: 'equipment', title: 'Агрегаты' },
              ]}
            />
          }
          footer={<Button look="quiet">Тепловой баланс</Button>}
        >
          <Fields />
        </PropsPanel>
        <Picture />
        <Panel>
          <Controls />
          <div className={styles.icons}>
            {(Object.keys(ICONS) as IconName[]).map((name) => (
              <span key={name}>
                <Icon name={name} size={20} /> {name}
              </span>
            ))}
          </div>
        </Panel>
      </div>
      <Overlays />
    </div>
  );
}

function Panel({ children }: { children: ReactNode }) {
  return <section className={styles.panel}>{children}</section>;
}

// The page has to contain an element with the id `root`; the `!` merely quiets the type checker,
// and `createRoot` throws when given null. It stands last, so the constants above are set before
// anything renders.
createRoot(document.getElementById('root')!).render(<Gallery />);
