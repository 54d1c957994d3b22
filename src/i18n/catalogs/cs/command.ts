export default {
  title: 'VELENÍ',
  subtitle: 'ŘÍZENÍ HŘIŠTĚ',
  roster: '// HRÁČI NA HŘIŠTI',
  feed: '// PRŮBĚH HRY',
  no_events: 'Zatím žádné události.',
  warn: 'VAROVÁNÍ',
  out: 'VYŘAZEN',
};
