import { showNewDay } from './midnight.ts';

showNewDay('every activity shows the new day', ({ mediator }) => mediator === 'ActivityMediator');
