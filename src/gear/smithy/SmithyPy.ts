import { BaseProxy } from '../../app/BaseProxy.ts';
import { ask } from '../../app/messages.ts';
import type { smithy } from '../../gen/messages.ts';

export class SmithyPy extends BaseProxy {
  static readonly N = 'SmithyPy';
  smithyInfo: smithy.SmithyInfo | undefined;

  constructor() {
    super(SmithyPy.N);
  }

  async GetSmithyInfo(): Promise<void> {
    const reply = await ask('smithy', 'GetSmithyInfo');
    if (reply) this.smithyInfo = reply.info;
  }

  async SmithyForgeIron(num = 1) {
    const reply = await ask('smithy', 'SmithyForgeIron', { num });
    if (reply) this.smithyInfo = reply.info;
    return reply;
  }
}
