export default {
  title: 'КОМАНДОВАНИЕ',
  subtitle: 'УПРАВЛЕНИЕ ПОЛИГОНОМ',
  roster: '// ИГРОКИ НА ПОЛИГОНЕ',
  feed: '// ХОД ИГРЫ',
  no_events: 'Событий пока нет.',
  warn: 'ПРЕДУПР.',
  out: 'АУТ',
};
