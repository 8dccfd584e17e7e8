/*
 * Talks to the cloud printer service, to print and to add or delete printers. The local `call`
 * turns an endpoint and a title into a function that signs its request, sends it and puts a
 * readable message on the reply. The exports differ only in endpoint, title and types.
 */
import { accountSignature } from '@/bll/signature'
import { keys, settings } from '@/common/config'
import { HttpRequest } from '@/common/http'

/** What the first maker's service answers. A code of 0 is success. */
interface ServiceReply<Data = unknown> {
  /** Absent without a connection. */
  code?: number
  data?: Data
  message?: string
}

const messages: Record<number, string> = {
  [-1]: '请求头错误',
  [-2]: '参数不合法',
  [-3]: '参数签名失败',
  [-4]: '用户未注册',
  1001: '打印机编号和用户不匹配',
  1002: '打印机未注册',
  1003: '打印机不在线',
  1004: '添加订单失败',
  1005: '未找到订单信息',
  1006: '订单日期格式或大小不正确',
  1007: '打印内容不能超过12K',
  1008: '用户修改打印机记录失败',
  1009: '用户添加打印机时，打印机编号或名称不能为空',
  1010: '打印机设备编号无效',
  1011: '打印机已存在，若当前开放平台无法查询到打印机信息，请联系售后技术支持人员核实',
  1012: '添加打印设备失败，请稍后再试或联系售后技术支持人员',
}

/** The other network routes lead to the app's own servers. */
class ServiceRequest extends HttpRequest {
  protected override async checkDomainError() {
    return 'check-true' as const
  }
}

const call =
  <Ask extends object, Data>(key: string, name: string) =>
  async (params: Ask, isQuiet = false): Promise<ServiceReply<Data>> => {
    // Taken once, because the signature and the sent parameters must carry the same timestamp.
    const timestamp = Date.now()
    const user = settings.cloudPrinterUser
    const sign = accountSignature(user, keys.XPYUN_USER_KEY, timestamp)
    const request = new ServiceRequest({
      name,
      key,
      host: settings.cloudPrinterUrl,
      url: `/xprinter/${key}`,
      header: { 'content-type': 'application/json;charset=UTF-8' },
      params: { user, timestamp, sign, debug: 0, ...params },
      writes: true,
      isQuiet,
    })
    const reply = await request.request<ServiceReply<Data> & { Message?: string }>()
    // Code 1003 gives '打印机不在线'. Code 0, an unlisted code or a missing one finds no entry and falls
    // back to `Message`. Whatever `message` the reply had is replaced, even by undefined, and a
    // missing reply still yields an object.
    return { ...reply, message: messages[reply?.code ?? 0] ?? reply?.Message }
  }

export const xpYunPrint = call<
  { sn: string; content: string; copies: number; mode: number },
  string
>('print', '打印小票订单')

/** Each failure ends with ":" and its code. */
export const xpYunAddPrinters = call<
  { items: { name: string; sn: string }[] },
  { success?: string[]; failMsg?: string[] }
>('addPrinters', '批量添加打印机')

export const xpYunDelPrinters = call<{ snlist: string[] }, unknown>('delPrinters', '批量删除打印机')
