import { showNewDay } from './midnight.ts';

showNewDay(
  'every screen but the activities shows the new day',
  ({ mediator }) => mediator !== 'ActivityMediator',
);
