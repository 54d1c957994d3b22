import { closeStage, isStageOpen, onStageClose, openStage } from './stage';

test('each close tells every listener once of the last mode, whatever the others throw', () => {
  const heard: unknown[] = [];
  onStageClose(() => {
    throw new Error('broken');
  });
  const stop = onStageClose((mode) => heard.push([mode, isStageOpen()]));
  openStage('asset');
  openStage('sim');
  closeStage();
  closeStage();
  stop();
  openStage('sim');
  closeStage();
  expect(heard).toEqual([['sim', false]]);
});
