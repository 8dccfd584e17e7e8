/*
 * Describes the system menu as data: users, messages, label templates and repairs, the last with a
 * named action in place of a page path.
 */
import type { MenuRecords } from './record'

export const system = {
  userManagement: {
    KeyId: 78,
    apiName: 'UserManagement',
    name: '用户管理',
    icon: 'UserCog',
    path: '/pages/pageUser/userList/userList',
  },
  messagePush: {
    KeyId: 81,
    apiName: 'MessagePush',
    name: '消息推送',
    icon: 'Bell',
    path: '/pages/pageSales/notificationSettings/notificationSettings',
  },
  lableSetting: {
    KeyId: 62,
    apiName: 'LableSetting',
    name: '标签设置',
    icon: 'Tags',
    path: '/pages/pageLabelPrint/tempList/tempList',
    // Reads the flag that flagsOf stores from a grant whose Code is 0.
    noControl: ({ session }) => session.LableSetting,
  },
  fixService: {
    id: 0,
    name: '故障报修',
    icon: 'Wrench',
    action: 'toFixService',
    // Holds whatever the session says.
    noControl: () => true,
  },
} satisfies MenuRecords
