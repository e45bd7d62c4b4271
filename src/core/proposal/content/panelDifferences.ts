// Control panels as rows of a table: their supplies, and what tells panels with the same scheme apart.
import type { ElectricalScheme, Feeder, SchemeCable } from '../../refrigeration/electrical/electrical.ts';
import { num, numFixed, sumAsWritten } from '../../text/numbers.ts';
import type { ChamberGroup } from './groups.ts';
import type { KpColdChamber } from './rooms.ts';

/** The supply of a panel, as texts. */
export interface PanelSupply {
  name: string;
  /** Design power, kW, and current, A. */
  kw: string;
  ib: string;
  breaker: string;
  cable: string;
}

export function panelSupply({ c, el }: Pick<KpColdChamber, 'c' | 'el'>): PanelSupply {
  const { kwMax, ib, breakerText, cable } = el.input;
  return {
    name: c.name,
    kw: numFixed(kwMax, 1),
    ib: numFixed(ib, 1),
    breaker: breakerText,
    cable: cableText(cable),
  };
}

/** Power of several panels, kW: what a reader gets who adds up their lines. */
export function suppliesTotal(rooms: readonly Pick<KpColdChamber, 'el'>[]): string {
  const each = rooms.map(({ el }) => el.input.kwMax);
  return numFixed(sumAsWritten(each, 1), 1);
}

export interface PanelDifferences {
  /** Titles of the feeders that are not the same in all panels. */
  feeders: string[];
  rows: PanelDifferencesRow[];
}

export interface PanelDifferencesRow extends PanelSupply {
  /** The scheme shows this panel. */
  isTop: boolean;
  /** Feeders in the order of the titles; empty where the panel has none there. */
  feeders: string[];
}

/**
 * What differs between the panels of a group. Feeders are compared by their places: their tags may be the same and mean
 * another consumer.
 */
export function panelDifferences({ rooms, top }: ChamberGroup<KpColdChamber>): PanelDifferences {
  const textAt = ({ el }: KpColdChamber, place: number) => {
    const feeder = el.feeders[place];
    return feeder ? feederText(feeder) : '';
  };
  const differing = [...top.el.feeders.keys()].filter(
    (place) => new Set(rooms.map((room) => textAt(room, place))).size > 1,
  );
  return {
    feeders: differing.map((place) => feederTitle(top.el, place)),
    rows: rooms.map((room) => ({
      ...panelSupply(room),
      isTop: room === top,
      feeders: differing.map((place) => textAt(room, place)),
    })),
  };
}

function feederTitle({ feeders }: ElectricalScheme, place: number): string {
  const { tag, title } = feeders[place]!;
  return `${tag} · ${title}`;
}

function feederText({ device, contactor, cable }: Feeder): string {
  return [device.text, ...(contactor ? [`${contactor.tag} ${contactor.ac3} А`] : []), cableText(cable)].join(
    ', ',
  );
}

/** "5×2,5", without the unit. */
function cableText({ cores, mm2 }: SchemeCable): string {
  return `${cores}×${num(mm2, 2)}`;
}
