/** One text, or its plural forms by the number `{n}` in it. */
export type Text = string | ({ other: string } & { [form in Intl.LDMLPluralRule]?: string });

/** The English side of an area: every key of the Russian one, nothing else. */
export type Translated<Area> = { [key in keyof Area]: Text };
