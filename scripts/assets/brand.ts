import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Resvg } from '@resvg/resvg-js';

const dir = join(__dirname, '../../assets/brand');
const read = (name: string) => readFileSync(join(dir, name), 'utf8');

const logo = read('logo.svg');
const icon = read('icon.svg');

// An Android launcher shows the middle 72 of an adaptive layer's 108 units.
const foreground = icon.replace(/<rect.*\/>/, '').replace('0 0 100 100', '-25 -25 150 150');
const monochrome = foreground.replaceAll('#57f08a', '#fff');
const favicon = icon.replace('0 0 100 100', '14 14 72 72');
// Android colours a notification's icon itself, and takes its shape from what is opaque.
const notification = favicon.replace(/<rect.*\/>/, '').replaceAll('#57f08a', '#fff');

const files: [name: string, svg: string, pixels: number][] = [
  ['logo.png', logo, 660],
  ['icon.png', icon, 1024],
  ['adaptive-foreground.png', foreground, 1024],
  ['adaptive-monochrome.png', monochrome, 1024],
  ['favicon.png', favicon, 48],
  ['notification.png', notification, 96],
  ['../../public/icon-192.png', icon, 192],
  ['../../public/icon-512.png', icon, 512],
];

for (const [name, svg, pixels] of files) {
  const png = new Resvg(svg, { fitTo: { mode: 'width', value: pixels } }).render().asPng();
  writeFileSync(join(dir, name), png);
  console.log(`${name}  ${pixels} px  ${png.length} bytes`);
}

// The page shows it while the app loads.
writeFileSync(join(dir, '../../public/logo.svg'), logo);
