import { serverTime } from '../../data/calendar.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import type { Triple } from '../../data/tables.ts';
import { clock } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { askUnitServer, platformIds } from './unitServer.ts';

const PHONE = /^1[3-9]\d{9}$/;
/** Region, birthday, serial number and a check digit, which is not worked out here. */
const IDENTITY = /^[1-9]\d{5}(18|19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/;
const WRONG_PHONE = '手机号码格式不符合规则，请重填';
/** Seconds until another code can be asked for. */
const PAUSE = 30;
const clients: Record<string | number, string> = { 4: 'ios', 5: 'android' };

/** Server seconds of the last code that was asked for: the pause goes on while the form is closed. */
let askedAt = 0;

export type CertificationActivity = ActivityVO<[rewards: Triple[]], { isTargeted?: boolean }>;

/** Asks for the player's real name, once and for a reward. What is typed here is neither kept nor logged. */
export class Activity194 extends skinned('Activity194', ActivityCommonPanel<CertificationActivity>) {
  #countdown: number | undefined;

  protected override childrenCreated(): void {
    this.btn_send.onTap(() => this.#sendCode());
    this.btn_get.onTap(oneAtATime(() => this.#submit()));
  }

  override draw({ content, data }: CertificationActivity): void {
    if (data.isTargeted) return this.hide();
    showRewards(this.gp_rewards, content[0], 0.8);
    this.#countDown();
  }

  #sendCode(): void {
    const phone = this.et_phone.text;
    if (!PHONE.test(phone)) return tell(WRONG_PHONE);
    askedAt = serverTime();
    this.#countDown();
    const cb = (answer: any) => Number(answer?.code) === 200 || tell('发送失败');
    Utils.SDKMgr.cmd({ type: 'sendCertificateCode', phone, cb });
  }

  #countDown(): void {
    clock.clearTimeout(this.#countdown);
    const show = () => {
      const left = askedAt + PAUSE - serverTime();
      this.btn_send.enabled = left <= 0;
      this.btn_send.label = left > 0 ? `${left}` : '发送验证码';
      if (left <= 0) clock.clearTimeout(this.#countdown);
    };
    this.#countdown = this.repeat(1000, show);
    show();
  }

  async #submit(): Promise<void> {
    const [phone, name, number, code] = [this.et_phone, this.et_name, this.et_cerNum, this.et_cerCode].map(
      field => field.text,
    ) as [string, string, string, string];
    const checks: [isRight: boolean, refusal: string][] = [
      [PHONE.test(phone), WRONG_PHONE],
      [name !== '', '请输入名字'],
      [IDENTITY.test(number), '身份证号格式不符合规则，请重填'],
      [code !== '', '请填写验证码'],
    ];
    const wrong = checks.find(([isRight]) => !isRight);
    if (wrong) return tell(wrong[1]);
    const answer = await askUnitServer('sms_VerificationApi.php', {
      ...platformIds(),
      mobile: phone,
      code,
      type: 'certification',
      tm: Date.now(),
      client: clients[Utils.DeviceUtils.getPlatform()] ?? 'h5',
    });
    if (!answer) return;
    if (String(answer.success) !== '0') return tell('验证码错误');
    const identity = { name, phone, IdentificationNumber: number, AgentName: Utils.agentConfig.AgentName };
    await this.getReward({ code: this.code, id: 1, num: 1, info: JSON.stringify(identity) });
  }
}
