/*
 * Checks which addresses the contact ways and the maps button pass to links.open, which is mocked
 * so that nothing really opens. The records go through fieldDetail on a mocked answer, so the real
 * schema fills in what a case leaves out.
 */
import { api } from '#/core/api';
import { links } from '#/platform/sharing/links';
import { fieldDetail } from './field';
import { contactLinks, openInMaps } from './fieldLinks';

const open = jest.spyOn(links, 'open');
beforeEach(() => open.mockReset().mockResolvedValue());

function aField(fields: object) {
  jest.spyOn(api, 'get').mockResolvedValueOnce({ name: 'Old Mill', ...fields });
  return fieldDetail('f1');
}

test.each([
  [{ phone: '+34 600' }, 'tel:+34 600'],
  [{ website: 'HTTPS://mill.example' }, 'HTTPS://mill.example'],
  [{ website: 'javascript:alert(1)' }, 'https://javascript:alert(1)'],
  [{ instagram: '@old.mill' }, 'https://www.instagram.com/old.mill'],
  [{ instagram: '../accounts/logout?x' }, 'https://www.instagram.com/..%2Faccounts%2Flogout%3Fx'],
])('the contact %j opens %s', async (contact, url) => {
  for (const way of contactLinks(await aField({ contact }))) await way.open();
  expect(open.mock.calls).toEqual([[url]]);
});

test('a phone without a maps app gets the web search, and a field without a position is searched by address', async () => {
  // Just the first open fails. The field at 0,0 therefore yields two addresses and the other two
  // fields one each, four in all.
  open.mockRejectedValueOnce(new Error('no app'));
  await openInMaps(await aField({ location: { lat: 0, lng: 0, city: 'Kassel' } }));
  await openInMaps(await aField({ location: { lat: 51, address: '', city: 'Kassel', country: 'Germany' } }));
  // 1e308 is out of range for a latitude and is read as null, so the search uses the city.
  await openInMaps(await aField({ location: { lat: 1e308, lng: 9, city: 'Kassel' } }));
  expect(open.mock.calls.flat()).toEqual([
    'geo:0,0?q=0,0(Old%20Mill)',
    'https://www.google.com/maps/search/?api=1&query=0,0',
    'https://www.google.com/maps/search/?api=1&query=Kassel%2C%20Germany',
    'https://www.google.com/maps/search/?api=1&query=Kassel',
  ]);
});
