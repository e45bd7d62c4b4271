// Words that screens of every area show.

export const common = {
  'rooms.count': {
    one: '{n} помещение',
    few: '{n} помещения',
    many: '{n} помещений',
    other: '{n} помещения',
  },
};
