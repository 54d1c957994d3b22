/** @jest-environment jsdom */
import { press, renderScreen, shownText } from '#/app/testing/render';
import { ApiError, api } from '#/core/api';
import { FieldDetail } from './FieldDetail';

// The rejection is lasting, so the good answer has to be in place before Retry runs the load
// again. That answer holds a name and nothing else, which the schema accepts.
test("a field's page that did not load can be tried again", async () => {
  const get = jest.spyOn(api, 'get').mockRejectedValue(new ApiError('err_network', 0));
  await renderScreen('FieldDetail', FieldDetail, { params: { publicId: 'f1' } });
  expect(shownText()).toContain('Could not load the field.');
  get.mockResolvedValue({ name: 'Old Mill' });
  await press('Retry');
  expect(shownText()).toContain('Old Mill');
});
