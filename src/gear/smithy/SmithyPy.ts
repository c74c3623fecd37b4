import { BaseProxy } from '../../app/BaseProxy.ts';
import { ask } from '../../app/messages.ts';
import type { smithy } from '../../gen/messages.ts';

export class SmithyPy extends BaseProxy {
  static readonly N = 'SmithyPy';
  smithyInfo: smithy.SmithyInfo | undefined;

  constructor() {
    super(SmithyPy.N);
  }

  async GetSmithyInfo(callback?: () => void): Promise<void> {
    const reply = await ask('smithy', 'GetSmithyInfo');
    if (!reply) return;
    this.smithyInfo = reply.info;
    callback?.();
  }

  async SmithyForgeIron(num = 1, callback?: (reply: smithy.SmithyForgeIronR) => void): Promise<void> {
    const reply = await ask('smithy', 'SmithyForgeIron', { num });
    if (!reply) return;
    this.smithyInfo = reply.info;
    callback?.(reply);
  }
}
