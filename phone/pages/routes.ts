/*
 * Maps each route name to a title, fixed props and a function that fetches the screen's code.
 * `kindOf` in the pages' index turns an entry into what the page stack shows, and `openPage` works
 * out from the table's type what a caller still has to give. Some names are used as plain data:
 * the entries of a tab home carry them, and `chooseTab` builds 'pages/cx/cx' from the tab 'cx'. A
 * key that is renamed here alone can therefore compile and still throw when it is opened. Only the
 * sign-in screen is imported along with the table; the code of the others comes when `load` is
 * called.
 */
import type { Component } from 'vue'
import type { Tab } from '../../wire/office/entries'
import { type PlanKind, planKinds, type PlanScreen } from '../../wire/plans/kinds'
import LoginPage from '../app/LoginPage.vue'

/**
 * `kindOf` takes `load` and `closesTo` out of an entry and hands on the rest as it stands: `load`
 * becomes an async component, `closesTo` a function that calls `chooseTab`. The result is kept by
 * route name, so an entry that is replaced after its first use has no effect. `props` is a bare
 * object to the compiler, which checks neither its names nor its values against the screen, yet
 * drops those names from what `openPage` accepts.
 */
export interface Route {
  title?: string
  /** The screen draws its own title bar, or none. */
  ownBar?: boolean
  /** The title bar has a button that closes all screens and shows this tab home. */
  closesTo?: Tab
  /** Given to the screen at every opening */
  props?: object
  /** A screen's code loads when its route is first opened. */
  load: () => Promise<{ default: Component }>
}

/** The app's page in the platform's store, set for the build that is sold there */
const store: string = import.meta.env.VITE_STORE ?? 'about:blank'

/** A level of the tree of units. The rows of each open the next, and those of the last the first again. */
const unitLevel = (next: string) => ({
  title: '部门管理',
  closesTo: 'xt' as const,
  props: { next: `pages/xt/${next}` },
  // Ten routes share this component and differ only in `next`: 'pages/xt/bmgl' gets
  // 'pages/xt/bmglx', that one gets 'pages/xt/bmglx.1', and so on to 'pages/xt/bmglx.8', which
  // gets 'pages/xt/bmgl'. The argument is a plain string, so the compiler doesn't notice one that
  // names no route. To add or remove a level, change its key and also the argument of the level
  // before it. Without `as const`, `closesTo` would widen to a string and no longer fit `Tab`.
  load: () => import('../admin/UnitLevel.vue'),
})

/**
 * Four routes use this loader, told apart by `of`: 'hr', 'products', 'record' and 'folders'. It
 * has to stay a function: a bare import() would fetch the code as soon as the table is read, not
 * at the first opening. Routes that share a loader share the module, which is fetched once.
 */
const folderList = () => import('../libraries/FolderList.vue')
/**
 * `library` says whose files are listed and `as` in what role: 'reader' or 'keeper' for
 * 'rs/wjglx', 'reader' or 'holder' for 'wd/wjglx'. The route 'pages/yy/wd-wjgl-fjtj' looks like
 * the missing keeper's list, but has a screen of its own.
 */
const fileList = () => import('../libraries/FileList.vue')
/**
 * The two routes of the log differ in nothing but `library`.
 */
const fileLog = () => import('../libraries/FileLog.vue')
/**
 * `of` takes 'hr', 'products', 'folders' and 'files' here. Two screens share that prop's name but
 * not its values: 'files' is given only to this one, 'record' only to the folder list.
 */
const libraryGrants = () => import('../libraries/LibraryGrants.vue')
/**
 * `level` is set only for the routes whose names contain 2j and 3j, and equals that part of the
 * name. The other two, one for each library, leave it out.
 */
const libraryHolders = () => import('../libraries/LibraryHolders.vue')

/**
 * `section` is 'elements', 'contract' or 'account', and each has one route here and one with the
 * final approval. A further section that goes through both stages needs an entry for each.
 */
const stageApproval = () => import('../products/StageApproval.vue')
/**
 * The final stage is a component of its own, not a prop of the first, so a change to one screen
 * doesn't reach the other.
 */
const stageFinalApproval = () => import('../products/StageFinalApproval.vue')
/**
 * Five routes use this page, and `endpoint` tells it which list it works on. Only 'pages/xt/zsgl'
 * also gives it `add`, a wording of its own. The purchase categories at 'pages/xt/cglb' have a
 * separate screen, so a change here passes them by.
 */
const catalogue = () => import('../families/CataloguePage.vue')
/**
 * `query` repeats the end of the route's name: 'pages/cx/wd-wdcxfyxx' goes with 'fyxx'. The route
 * that ends in tj is the form, not another result.
 */
const productsFound = () => import('../products/QueryResults.vue')
/**
 * Serves four sets, named by `set`: 'cwbx', 'jtjh', 'cb' and 'qsr'. The value can't be read off
 * the route: 'pages/xt/bx-spr' goes with 'cwbx'.
 */
const staffSet = () => import('../families/StaffSetPage.vue')

/** One of the three screens of plans, for every kind. */
function planScreens(screen: PlanScreen, load: Route['load']) {
  // Each kind yields one entry. For the screen 'writing', its `writing.route` becomes the key and
  // its `writing.title` the title, and the kind itself goes along as a prop. If two kinds named
  // the same route, only the later would remain. The cast that follows claims the routes of all
  // three screens, though one call makes those of a single screen. The table therefore needs all
  // three calls: with one left out it would still compile, and opening a route of that screen
  // would throw.
  const screens = planKinds.map((kind) => [kind[screen].route, { title: kind[screen].title, props: { kind }, load }])
  return Object.fromEntries(screens) as Record<PlanKind[PlanScreen]['route'], Route>
}

/** Every screen of the app by its route. */
export const routes = {
  // App shell and sign-in
  'pages/cx/cx': { ownBar: true, props: { tab: 'cx' }, load: () => import('../app/TabHome.vue') },
  'pages/gr/gr': { ownBar: true, load: () => import('../app/PersonalTab.vue') },
  'pages/gr/wbwy': { load: () => import('../app/AgreementPage.vue') },
  'pages/login/fwqpz': { title: '服务器配置', load: () => import('../app/ServerPage.vue') },
  // Every start shows this one, so it comes with the app itself.
  'pages/login/login': { ownBar: true, load: async () => ({ default: LoginPage }) },
  'pages/login/wbwy': { ownBar: true, props: { wjdz: store }, load: () => import('../app/WebPage.vue') },
  'pages/sp/sp': { ownBar: true, props: { tab: 'sp' }, load: () => import('../app/TabHome.vue') },
  'pages/xt/xt': { ownBar: true, props: { tab: 'xt' }, load: () => import('../app/TabHome.vue') },
  'pages/yy/wbwy': { title: '文件预览', load: () => import('../libraries/FileViewer.vue') },
  'pages/yy/yy': { ownBar: true, props: { tab: 'yy' }, load: () => import('../app/TabHome.vue') },

  // Attachments
  'pages/gr/gr-fjtj': { title: '添加附件', load: () => import('../attachments/SetPage.vue') },
  'pages/gr/gr-fjxg': { title: '修改附件', load: () => import('../attachments/SetPage.vue') },
  'pages/gr/imageShowduo': {
    title: '附件查看',
    props: { several: true },
    // The route fixes `several`, so `openPage` doesn't accept it from a caller.
    // 'pages/gr/imageShowone' loads the same viewer without it.
    load: () => import('../attachments/SetViewer.vue'),
  },
  'pages/gr/imageShowduof': {
    title: '附件查看',
    props: { several: true },
    // The f at the end of the name stands for another component, not another prop: this route and
    // 'pages/gr/imageShowonef' use the folder viewer, their namesakes without the f the set
    // viewer.
    load: () => import('../attachments/FolderViewer.vue'),
  },
  'pages/gr/imageShowduoyhm': {
    title: '附件查看',
    props: { several: true },
    // Apart from its name, this entry equals 'pages/gr/imageShowduo'. The code is fetched once for
    // both, but `kindOf` keeps a component for each name.
    load: () => import('../attachments/SetViewer.vue'),
  },
  'pages/gr/imageShowone': { title: '附件查看', load: () => import('../attachments/SetViewer.vue') },
  'pages/gr/imageShowonef': { title: '附件查看', load: () => import('../attachments/FolderViewer.vue') },
  'pages/gr/imageShowoneyhm': { title: '附件查看', load: () => import('../attachments/SetViewer.vue') },
  'pages/gr/scfj': { title: '上传附件', load: () => import('../attachments/PicturePage.vue') },
  'pages/gr/scfjyy': { title: '上传附件', load: () => import('../attachments/PicturesPage.vue') },
  'pages/xt/yg-fjtj': { title: '添加附件', load: () => import('../attachments/SetPage.vue') },
  'pages/xt/yg-fjxg': { title: '修改附件', load: () => import('../attachments/SetPage.vue') },
  'pages/yy/cw-cbgl-fjxg': { title: '上传附件', load: () => import('../attachments/CostDocumentsPage.vue') },
  'pages/yy/imageShowduo': {
    title: '附件查看',
    props: { several: true },
    // The middle part of a route counts: 'pages/gr/imageShowduo' ends in the same name and opens a
    // different viewer.
    load: () => import('../attachments/CostDocumentsViewer.vue'),
  },
  'pages/yy/imageShowone': { title: '附件查看', load: () => import('../attachments/CostDocumentsViewer.vue') },
  'pages/yy/scfj': { title: '上传附件', load: () => import('../attachments/PicturesPage.vue') },
  'pages/yy/scfjdan': { title: '上传附件', props: { limit: 1 }, load: () => import('../attachments/PicturesPage.vue') },
  'pages/yy/scfjdancbfk': { title: '上传付款凭证', load: () => import('../attachments/VoucherPage.vue') },
  'pages/yy/scfjyy': { title: '上传附件', load: () => import('../attachments/PicturesPage.vue') },

  // Leave and overtime
  'pages/cx/rs-jbcx': { title: '加班查询', load: () => import('../requests/OvertimeQuery.vue') },
  'pages/cx/rs-qjcx': { title: '请假查询', load: () => import('../requests/LeaveQuery.vue') },
  'pages/gr/rs-jbsq': { title: '加班申请', load: () => import('../requests/OvertimeApplication.vue') },
  'pages/gr/rs-qjsq': { title: '请假申请', load: () => import('../requests/LeaveApplication.vue') },
  'pages/gr/rs-qjsqscfj': { title: '补交病假附件', load: () => import('../requests/SickNote.vue') },
  'pages/sp/rs-jbsp': { title: '加班审批', load: () => import('../requests/OvertimeApproval.vue') },
  'pages/sp/rs-qjsp': { title: '请假审批', load: () => import('../requests/LeaveApproval.vue') },

  // Attendance
  'pages/cx/rs-kqcx': { title: '考勤记录', load: () => import('../attendance/DayHistory.vue') },
  'pages/cx/rs-kqcx-yg': { title: '考勤查询', load: () => import('../attendance/AttendanceQuery.vue') },
  'pages/gr/rs-kqgs': { title: '考勤公示', load: () => import('../attendance/AttendanceBoard.vue') },
  'pages/gr/rs-kqqd': { title: '考勤签到', load: () => import('../attendance/SignIn.vue') },
  'pages/gr/rs-kqqd-cx': { title: '考勤记录', load: () => import('../attendance/OwnHistory.vue') },
  'pages/gr/rs-kqqd-wqdk': { title: '外勤打卡', load: () => import('../attendance/FieldClockIn.vue') },
  'pages/gr/rs-kqqd-wzck': { title: '位置查看', load: () => import('../attendance/PositionView.vue') },
  'pages/sp/rs-kqbqsp': { title: '未打卡审批', load: () => import('../attendance/ExplanationApproval.vue') },
  'pages/yy/rs-cydz': { title: '常用位置', load: () => import('../attendance/CommonPositions.vue') },
  'pages/yy/rs-kqbq': { title: '未打卡说明', load: () => import('../attendance/ExplanationApplication.vue') },
  'pages/yy/rs-kqlb': { title: '考勤类别', load: () => import('../attendance/AttendanceCategories.vue') },
  'pages/yy/rs-kqsj': { title: '考勤时间', load: () => import('../attendance/UnitTimes.vue') },
  'pages/yy/rs-kqts': { title: '考勤天数', load: () => import('../attendance/AttendanceDays.vue') },

  // Reimbursement
  'pages/cx/cw-bxcx': { title: '报销查询', load: () => import('../finance/ClaimQuery.vue') },
  'pages/gr/cw-bxsq': { title: '报销申请', load: () => import('../finance/ClaimApplication.vue') },
  'pages/gr/cw-bxsq-xzspr': { title: '选择审批人', load: () => import('../finance/ClaimApproverChooser.vue') },
  'pages/gr/cw-bxsx': {
    title: '报销事项',
    props: { kind: 'claim' },
    // One editor serves claims and purchases, and `kind` tells it which. 'pages/gr/rs-cgsx' is the
    // same entry with 'purchase'.
    load: () => import('../families/BatchEditor.vue'),
  },
  'pages/gr/cw-bxsxcx': {
    title: '报销事项',
    props: { kind: 'claim' },
    // The viewer is given the same `kind` as the editor before it, so a kind that is renamed has
    // to change in both entries.
    load: () => import('../families/BatchViewer.vue'),
  },
  'pages/sp/cw-bxgl-fksh': { title: '报销付款审批', load: () => import('../finance/ClaimPaymentApproval.vue') },
  'pages/sp/cw-bxsp': { title: '报销审批', load: () => import('../finance/ClaimApproval.vue') },
  'pages/sp/cw-bxzs': { title: '报销终审', load: () => import('../finance/ClaimFinalApproval.vue') },
  'pages/xt/bx-spr': { title: '报销审批人', props: { set: 'cwbx' }, load: staffSet },
  'pages/xt/bxlb': { title: '报销类别', props: { endpoint: 'xt/bxlbglx' }, load: catalogue },
  'pages/yy/cw-bxcn': { title: '报销出纳管理', load: () => import('../finance/ClaimCashier.vue') },
  'pages/yy/cw-bxcnxg': { title: '报销付款', load: () => import('../finance/ClaimPayment.vue') },
  'pages/yy/cw-bxsxcx': {
    title: '报销事项',
    props: { kind: 'filedClaim' },
    // Same viewer and title as 'pages/gr/cw-bxsxcx', but another `kind`. 'filedClaim' goes to the
    // viewer alone: no route opens the editor with it.
    load: () => import('../families/BatchViewer.vue'),
  },

  // Notices
  'pages/cx/tz-tzcx': { title: '通知查询', load: () => import('../messages/NoticeQuery.vue') },
  'pages/gr/tz-tzck': { title: '通知查看', load: () => import('../messages/NoticeReading.vue') },
  'pages/sp/tz-tzsp': { title: '通知审批', load: () => import('../messages/NoticeApproval.vue') },
  'pages/yy/tz-khtzgldl': {
    title: '客户通知',
    props: { lx: 'kh' },
    // Three routes open this screen, and `lx` is what sets them apart: 'kh' for customers, 'yg'
    // for employees, and 'khyg' on the route titled 通知管理全.
    load: () => import('../messages/NoticeAuthoring.vue'),
  },
  'pages/yy/tz-khtzgldl-ckyh': {
    title: '查看人',
    props: { endpoint: 'xx/tzx', kind: 'kh' },
    // The name is that of the customers' writing screen with -ckyh added, and `kind` here equals
    // `lx` there. Both props are fixed, so a caller can't choose another endpoint or kind.
    load: () => import('../messages/AudiencePage.vue'),
  },
  'pages/yy/tz-tzgl': {
    title: '通知管理全',
    props: { lx: 'khyg' },
    // Unlike 'kh' and 'yg', the value 'khyg' has no audience page with a matching name.
    load: () => import('../messages/NoticeAuthoring.vue'),
  },
  'pages/yy/tz-tzglckcx': {
    title: '查看情况',
    props: { endpoint: 'xx/tzx' },
    // `viewLogAction` opens this route for 'xx/tzx' and hands over nothing but `hdbh`. The
    // endpoint here has to agree with its choice, or the number would be looked up among the
    // documents.
    load: () => import('../messages/ReaderLog.vue'),
  },
  'pages/yy/tz-tzgldl': {
    title: '员工通知',
    props: { lx: 'yg' },
    // This name differs from 'pages/yy/tz-tzgl' by two letters, and both open the same component.
    // A mix-up would compile and show the form with the wrong `lx`.
    load: () => import('../messages/NoticeAuthoring.vue'),
  },
  'pages/yy/tz-tzgldl-ckyh': {
    title: '查看人',
    props: { endpoint: 'xx/tzx', kind: 'yg' },
    // Differs from the customers' audience page in `kind` alone; the endpoint is the same because
    // both show notices.
    load: () => import('../messages/AudiencePage.vue'),
  },

  // Work plans
  ...planScreens('writing', () => import('../plans/PlanWriting.vue')),
  ...planScreens('approval', () => import('../plans/PlanApproval.vue')),
  ...planScreens('query', () => import('../plans/PlanQuery.vue')),
  'pages/xt/gsjh-qx': { title: '公司计划权限', load: () => import('../plans/CompanyPlanRights.vue') },
  'pages/xt/gsjh-qx-yg': { title: '公司计划权限', load: () => import('../plans/CompanyPlanPerson.vue') },
  'pages/xt/jtjh-spr': { title: '集团计划审批', props: { set: 'jtjh' }, load: staffSet },

  // Official documents
  'pages/cx/tz-gwcx': { title: '公文查询', load: () => import('../messages/DocumentQuery.vue') },
  'pages/gr/tz-gwck': { title: '公文查看', load: () => import('../messages/DocumentReading.vue') },
  'pages/sp/gw-gwsp': { title: '公文审批', load: () => import('../messages/DocumentApproval.vue') },
  'pages/yy/gw-gwglckcx': {
    title: '查看情况',
    props: { endpoint: 'xx/gwx' },
    // The counterpart for documents: `viewLogAction` comes here for each endpoint other than
    // 'xx/tzx'. The screen is the same, so the endpoint alone decides whose readers it lists.
    load: () => import('../messages/ReaderLog.vue'),
  },
  'pages/yy/gw-gwgldl-ckyh': {
    title: '查看人',
    props: { endpoint: 'xx/gwx', kind: 'yg', hideEmpty: true },
    // Of the three routes to this page, only this one sets `hideEmpty`. It shares the kind 'yg'
    // with the notices but not their endpoint. A kind that holds the groups of levels or customers
    // would not do here, since those read from 'xx/tzx' even for a document.
    load: () => import('../messages/AudiencePage.vue'),
  },
  'pages/yy/gw-gwqx-bmyh': { title: '修改查看人', load: () => import('../messages/DocumentReaders.vue') },
  'pages/yy/tz-gwgl': { title: '公文管理全', load: () => import('../messages/DocumentStore.vue') },
  'pages/yy/tz-gwgldl': { title: '公文管理', load: () => import('../messages/DocumentAuthoring.vue') },
  'pages/yy/tz-gwlb': { title: '公文类别', props: { endpoint: 'gw/gwlbx' }, load: catalogue },
  'pages/yy/tz-gwqx': { title: '公文权限', load: () => import('../messages/CategoryRights.vue') },

  // Product element records
  'pages/sp/wd-cpsp': { title: '产品审批', props: { section: 'elements' }, load: stageApproval },
  'pages/sp/wd-cpzs': { title: '产品终审', props: { section: 'elements' }, load: stageFinalApproval },
  'pages/sp/wd-htsp': { title: '合同审批', props: { section: 'contract' }, load: stageApproval },
  'pages/sp/wd-htzs': { title: '合同终审', props: { section: 'contract' }, load: stageFinalApproval },
  'pages/sp/wd-zhsp': { title: '账户审批', props: { section: 'account' }, load: stageApproval },
  'pages/sp/wd-zhzs': { title: '账户终审', props: { section: 'account' }, load: stageFinalApproval },
  'pages/yy/wd-cpgl': { title: '产品要素', load: () => import('../products/ElementWriting.vue') },
  'pages/yy/wd-htgl': { title: '合同要素', load: () => import('../products/ContractWriting.vue') },
  'pages/yy/wd-tzzxx': { title: '投资者信息', load: () => import('../products/InvestorEditor.vue') },
  'pages/yy/wd-zhgl': { title: '账户信息', load: () => import('../products/AccountWriting.vue') },

  // File libraries
  'pages/yy/rs-wjck': { title: '文件查看', props: { of: 'hr' }, load: folderList },
  'pages/yy/rs-wjgl': { title: '文件管理', load: () => import('../libraries/HrFolders.vue') },
  'pages/yy/rs-wjgl-ckcx': { title: '查看情况', props: { library: 'rs/wjglx' }, load: fileLog },
  'pages/yy/rs-wjgl-fj': { title: '文件查看', props: { library: 'rs/wjglx', as: 'reader' }, load: fileList },
  'pages/yy/rs-wjgl-fjtj': { title: '文件管理', props: { library: 'rs/wjglx', as: 'keeper' }, load: fileList },
  'pages/yy/rs-wjqx': { title: '文件权限', props: { of: 'hr' }, load: libraryGrants },
  'pages/yy/rs-wjqx-yh': { title: '文件权限', props: { library: 'rs/wjglx' }, load: libraryHolders },
  'pages/yy/wd-wjck': { title: '档案查看', props: { of: 'products' }, load: folderList },
  'pages/yy/wd-wjck2j': { title: '产品附件', props: { of: 'record' }, load: folderList },
  'pages/yy/wd-wjck2jsq': { title: '档案查看', props: { of: 'folders' }, load: folderList },
  'pages/yy/wd-wjgl': { title: '数据交互', load: () => import('../libraries/ProductFolders.vue') },
  'pages/yy/wd-wjgl-ckcx': { title: '查看情况', props: { library: 'wd/wjglx' }, load: fileLog },
  'pages/yy/wd-wjgl-fj': { title: '产品附件', props: { library: 'wd/wjglx', as: 'reader' }, load: fileList },
  'pages/yy/wd-wjgl-fjsq': { title: '档案查看', props: { library: 'wd/wjglx', as: 'holder' }, load: fileList },
  'pages/yy/wd-wjgl-fjtj': { title: '数据交互', load: () => import('../libraries/ArchiveFiles.vue') },
  'pages/yy/wd-wjgl2j': { title: '数据交互', load: () => import('../libraries/ArchiveFolders.vue') },
  'pages/yy/wd-wjqx': { title: '档案授权', props: { of: 'products' }, load: libraryGrants },
  'pages/yy/wd-wjqx-yh': { title: '档案授权', props: { library: 'wd/wjglx' }, load: libraryHolders },
  'pages/yy/wd-wjqx2j': { title: '档案授权', props: { of: 'folders' }, load: libraryGrants },
  'pages/yy/wd-wjqx2j-yh': { title: '档案授权', props: { library: 'wd/wjglx', level: '2j' }, load: libraryHolders },
  'pages/yy/wd-wjqx3j': { title: '档案授权', props: { of: 'files' }, load: libraryGrants },
  'pages/yy/wd-wjqx3j-yh': { title: '档案授权', props: { library: 'wd/wjglx', level: '3j' }, load: libraryHolders },

  // Personal information and staff directory
  'pages/cx/rs-bmyg': {
    title: '部门员工',
    props: { ownUnits: true },
    // `ownUnits` is the only prop that sets this route apart from 'pages/cx/rs-zgyg', which opens
    // the same list without it.
    load: () => import('../personal/FoundStaff.vue'),
  },
  'pages/cx/rs-bmygcxtj': {
    title: '部门员工',
    props: { list: 'pages/cx/rs-bmyg' },
    // `list` names the route for the results, here the one with `ownUnits`. It is a plain string,
    // so the compiler doesn't follow when that route is renamed.
    load: () => import('../personal/StaffSearch.vue'),
  },
  'pages/cx/rs-lgyg': { title: '离岗员工', load: () => import('../personal/DepartedStaff.vue') },
  'pages/cx/rs-rzcx': { title: '日志查询', load: () => import('../personal/LogPage.vue') },
  'pages/cx/rs-ygsr': { title: '生日榜单', load: () => import('../personal/BirthdayPage.vue') },
  'pages/cx/rs-zgyg': { title: '在岗员工', load: () => import('../personal/FoundStaff.vue') },
  'pages/cx/rs-zgygcxtj': {
    title: '在岗员工',
    props: { list: 'pages/cx/rs-zgyg' },
    // The same search form, pointed at the list that has no `ownUnits`. If the two `list` values
    // were swapped, each search would lead to the other's results.
    load: () => import('../personal/StaffSearch.vue'),
  },
  'pages/cx/rs-zzjg': { title: '组织架构', props: { of: 'profiles' }, load: () => import('../admin/GroupChart.vue') },
  'pages/gr/cw-wdgz': { title: '我的工资', load: () => import('../personal/PlaceholderPage.vue') },
  'pages/gr/gr-dbsy': { title: '待办事宜', load: () => import('../personal/TodoPage.vue') },
  'pages/gr/gr-dysm': { title: '待遇说明', load: () => import('../personal/PlaceholderPage.vue') },
  'pages/gr/gr-grxx': { title: '个人信息', load: () => import('../personal/OwnProfile.vue') },
  'pages/gr/gr-grxxupdate': { title: '修改个人信息', load: () => import('../personal/DetailsPage.vue') },
  'pages/gr/gr-gwzz': { title: '岗位职责', load: () => import('../personal/PlaceholderPage.vue') },
  'pages/gr/gr-khxx': { title: '个人信息', load: () => import('../personal/CustomerProfile.vue') },
  'pages/gr/gr-xgmm': { title: '修改密码', load: () => import('../personal/PasswordPage.vue') },
  'pages/gr/gr-zrz': { title: '责任状', load: () => import('../personal/PlaceholderPage.vue') },
  'pages/gr/rs-zzjg': { title: '组织架构', props: { of: 'staff' }, load: () => import('../admin/GroupChart.vue') },
  'pages/gr/rs-zzjgkh': { title: '组织架构', props: { of: 'units' }, load: () => import('../admin/GroupChart.vue') },
  'pages/sp/rs-ygsp': { title: '员工审批', load: () => import('../personal/SubmissionList.vue') },
  'pages/sp/rs-ygsp-grxx': { title: '员工审批', load: () => import('../personal/SubmissionReview.vue') },
  'pages/yy/cw-gzbz': { title: '工资标准', load: () => import('../personal/PlaceholderPage.vue') },
  'pages/yy/cw-jcsj': { title: '基础数据', load: () => import('../personal/PlaceholderPage.vue') },
  'pages/yy/cw-scgz': { title: '生成工资', load: () => import('../personal/PlaceholderPage.vue') },
  'pages/yy/rs-tsqd': { title: '特殊签到', load: () => import('../personal/PlaceholderPage.vue') },

  // Organisation structure
  'pages/xt/bmgl': unitLevel('bmglx'),
  'pages/xt/bmglx': unitLevel('bmglx.1'),
  'pages/xt/bmglx.1': unitLevel('bmglx.2'),
  'pages/xt/bmglx.2': unitLevel('bmglx.3'),
  'pages/xt/bmglx.3': unitLevel('bmglx.4'),
  'pages/xt/bmglx.4': unitLevel('bmglx.5'),
  'pages/xt/bmglx.5': unitLevel('bmglx.6'),
  'pages/xt/bmglx.6': unitLevel('bmglx.7'),
  'pages/xt/bmglx.7': unitLevel('bmglx.8'),
  'pages/xt/bmglx.8': unitLevel('bmgl'),
  'pages/xt/bmgw': { title: '部门设岗', props: { of: 'posts' }, load: () => import('../admin/GroupChart.vue') },
  'pages/xt/bmgwgl': { title: '岗位管理', load: () => import('../admin/UnitPosts.vue') },
  'pages/xt/bmgwglzz': { title: '岗位职责', load: () => import('../admin/PostDuties.vue') },
  'pages/xt/bmgwzz': { title: '岗位职责', props: { of: 'duties' }, load: () => import('../admin/GroupChart.vue') },
  'pages/xt/zgbm': { title: '主管部门', load: () => import('../admin/SupervisedUnits.vue') },
  'pages/xt/zgbm-yg': { title: '主管部门', load: () => import('../admin/Supervisors.vue') },
  'pages/xt/zgld': { title: '主管领导', load: () => import('../admin/LeadersInCharge.vue') },
  'pages/xt/zzjg': { title: '组织架构', load: () => import('../admin/BranchChart.vue') },

  // Staff accounts
  'pages/xt/bmyg': { title: '部门员工', props: { ownUnits: true }, load: () => import('../admin/StaffList.vue') },
  'pages/xt/qyyg': { title: '企业员工', props: { menu: true }, load: () => import('../admin/StaffList.vue') },
  'pages/xt/qyygadd': { title: '新增员工', load: () => import('../admin/StaffForm.vue') },
  'pages/xt/qyygaddbm': { title: '新增员工', props: { ownUnits: true }, load: () => import('../admin/StaffForm.vue') },
  'pages/xt/qyygbmtz': { title: '部门调整', load: () => import('../admin/StaffTransfer.vue') },
  'pages/xt/qyygck': { title: '员工信息', load: () => import('../personal/ColleagueProfile.vue') },
  'pages/xt/qyygckbm': {
    title: '员工信息',
    props: { short: true },
    // The profile is the one of 'pages/xt/qyygck', with `short` added. A change to the component
    // shows on both routes.
    load: () => import('../personal/ColleagueProfile.vue'),
  },
  'pages/xt/qyyggl': { title: '员工管理', load: () => import('../admin/StaffList.vue') },
  'pages/xt/qyyggwsz': { title: '岗位设置', load: () => import('../admin/StaffPosts.vue') },
  'pages/xt/qyygupdate': { title: '修改员工', load: () => import('../admin/StaffForm.vue') },
  'pages/xt/qyygupdatebm': {
    title: '修改员工',
    props: { ownUnits: true },
    // Four routes share this form. The two whose names end in bm set `ownUnits`, and the other two
    // don't. No prop here tells adding from changing: the entries of 'pages/xt/qyygaddbm' and of
    // this route differ only in their titles.
    load: () => import('../admin/StaffForm.vue'),
  },
  'pages/xt/zsgl': { title: '证书管理', props: { endpoint: 'xt/zsglx', add: '+添加证书' }, load: catalogue },
  'pages/xt/zzjgyg': { title: '组织架构', props: { of: 'profiles' }, load: () => import('../admin/GroupChart.vue') },

  // Column rights and customers
  'pages/xt/khgl': { title: '客户管理', load: () => import('../admin/CustomerList.vue') },
  'pages/xt/khgladd': { title: '新增客户', load: () => import('../admin/CustomerForm.vue') },
  'pages/xt/khglupdate': { title: '修改客户', load: () => import('../admin/CustomerForm.vue') },
  'pages/xt/khlb': { title: '客户类别', props: { endpoint: 'xt/khlbglx' }, load: catalogue },
  'pages/xt/lmfp': { title: '栏目分配', props: { of: 'granters' }, load: () => import('../admin/ColumnList.vue') },
  'pages/xt/lmfp-yh': { title: '栏目分配', props: { of: 'granters' }, load: () => import('../admin/ColumnPeople.vue') },
  'pages/xt/lmqx': { title: '栏目权限', props: { of: 'holders' }, load: () => import('../admin/ColumnList.vue') },
  'pages/xt/lmqx-yh': { title: '栏目权限', props: { of: 'holders' }, load: () => import('../admin/ColumnPeople.vue') },
  'pages/xt/qyygqx-lm': { title: '权限设置', load: () => import('../admin/StaffColumns.vue') },

  // Purchases
  'pages/cx/rs-cgwp': { title: '采购物品', load: () => import('../requests/PurchaseQuery.vue') },
  'pages/gr/rs-cgsq': { title: '采购申请', load: () => import('../requests/PurchaseApplication.vue') },
  'pages/gr/rs-cgsx': {
    title: '采购事项',
    props: { kind: 'purchase' },
    // Same component as for claims. `kind` is fixed by the route, so the caller gives only what
    // belongs to the batch at hand.
    load: () => import('../families/BatchEditor.vue'),
  },
  'pages/gr/rs-cgsxcx': {
    title: '采购事项',
    props: { kind: 'purchase' },
    // Purchases have one route to the viewer, where claims have two, for 'claim' and 'filedClaim'.
    load: () => import('../families/BatchViewer.vue'),
  },
  'pages/sp/rs-cgsp': { title: '采购审批', load: () => import('../requests/PurchaseApproval.vue') },
  'pages/xt/cglb': { title: '采购类别', load: () => import('../requests/PurchaseCategories.vue') },
  'pages/yy/rs-cgwc': { title: '采购完成', load: () => import('../requests/PurchaseCompletion.vue') },
  'pages/yy/rs-zdcgwc': { title: '指定采购完成', load: () => import('../requests/PurchaseDesignated.vue') },

  // Seal use
  'pages/cx/rs-yzsy': { title: '印章使用', load: () => import('../requests/SealQuery.vue') },
  'pages/gr/rs-yzsq': { title: '印章申请', load: () => import('../requests/SealApplication.vue') },
  'pages/sp/rs-yzsp': { title: '印章审批', load: () => import('../requests/SealApproval.vue') },
  'pages/xt/yzlb': { title: '印章类别', props: { endpoint: 'xt/yzlbglx' }, load: catalogue },
  'pages/yy/rs-yzwc': { title: '印章完成', load: () => import('../requests/SealCompletion.vue') },

  // Vehicles
  'pages/cx/rs-clcx7': { title: '7日之内安排情况', load: () => import('../requests/VehicleBoard.vue') },
  'pages/cx/rs-clsy': { title: '车辆使用', load: () => import('../requests/VehicleQuery.vue') },
  'pages/gr/rs-clsq': { title: '车辆申请', load: () => import('../requests/VehicleApplication.vue') },
  'pages/sp/rs-clsp': { title: '车辆审批', load: () => import('../requests/VehicleApproval.vue') },
  'pages/xt/clgl': { title: '车辆管理', load: () => import('../requests/VehicleCars.vue') },
  'pages/xt/jsygl': { title: '驾 驶 员', load: () => import('../requests/VehicleDrivers.vue') },
  'pages/xt/jsyglcx': { title: '驾驶员状态', load: () => import('../requests/VehicleDriverStates.vue') },
  'pages/yy/rs-sjyd': { title: '司机应答', load: () => import('../requests/VehicleAcknowledgement.vue') },

  // Cost records
  'pages/cx/cw-cbcx': { title: '成本查询', load: () => import('../finance/CostQuery.vue') },
  'pages/sp/cw-cbgl-fksh': {
    title: '成本付款审批',
    props: { role: 'approver' },
    // Three routes open this desk, each with its own `role`: 'approver' here, 'payer' and 'signer'
    // under pages/yy. The role comes from the route, never from the caller, because `openPage`
    // leaves a fixed prop out of what it accepts.
    load: () => import('../finance/CostPaymentDesk.vue'),
  },
  'pages/sp/cw-cbsp': {
    title: '成本复核',
    props: { role: 'reviewer' },
    // `role` belongs to another component here than on the payment desk, and has other values:
    // 'reviewer' on this route and 'head' on 'pages/yy/cw-fgscb'.
    load: () => import('../finance/CostDecision.vue'),
  },
  'pages/yy/cw-cbgl': { title: '成本录入', load: () => import('../finance/CostEntry.vue') },
  'pages/yy/cw-cbgl-cbfk': {
    title: '成本付款',
    props: { role: 'payer' },
    // The payer's desk is the approver's component with another role, so a change made for one has
    // to be tried with all three.
    load: () => import('../finance/CostPaymentDesk.vue'),
  },
  'pages/yy/cw-cbgl-cbhq': {
    title: '成本回签',
    props: { role: 'signer' },
    // The third role of the desk. A role that is misspelt here compiles, as `props` is not checked
    // against the screen.
    load: () => import('../finance/CostPaymentDesk.vue'),
  },
  'pages/yy/cw-cbgl-lrr': { title: '设置录入者', load: () => import('../finance/CostClerks.vue') },
  'pages/yy/cw-cbgl-spr': { title: '审批人设置', props: { set: 'cb' }, load: staffSet },
  'pages/yy/cw-cbgl-tjfgs': { title: '选择分公司', load: () => import('../finance/CostBranchChoice.vue') },
  'pages/yy/cw-fgscb': {
    title: '成本审批',
    props: { role: 'head' },
    // Shares its component with 'pages/sp/cw-cbsp', although the two lie under different tabs and
    // have different titles; `role` is the one prop that differs.
    load: () => import('../finance/CostDecision.vue'),
  },
  'pages/yy/cw-fgsgl': { title: '公司设置', load: () => import('../finance/CostBranches.vue') },

  // Product element access and queries
  'pages/cx/wd-kfrbd': { title: '开放日榜单', load: () => import('../products/BoardOfOpenDays.vue') },
  'pages/cx/wd-qsrbd': { title: '文档清算日榜单', load: () => import('../products/BoardOfSettlements.vue') },
  'pages/cx/wd-wdcxdsfxx': { title: '第三方信息查询结果', props: { query: 'dsfxx' }, load: productsFound },
  'pages/cx/wd-wdcxfyxx': { title: '费用信息查询结果', props: { query: 'fyxx' }, load: productsFound },
  'pages/cx/wd-wdcxjbxx': { title: '基本信息查询结果', props: { query: 'jbxx' }, load: productsFound },
  'pages/cx/wd-wdcxtj': { title: '文档查询', load: () => import('../products/QueryForm.vue') },
  'pages/cx/wd-wdcxzhxx': { title: '综合信息查询结果', props: { query: 'zhxx' }, load: productsFound },
  'pages/sp/wd-wdsqsp': { title: '申请审批', load: () => import('../products/AccessApproval.vue') },
  'pages/yy/wd-qsrtxr': { title: '清算日提醒人', props: { set: 'qsr' }, load: staffSet },
  'pages/yy/wd-wdck': { title: '产品要素汇总', load: () => import('../products/SightSummary.vue') },
  'pages/yy/wd-wdfb': { title: '文档发布', load: () => import('../personal/PlaceholderPage.vue') },
  'pages/yy/wd-wdlb': { title: '文档类别', load: () => import('../personal/PlaceholderPage.vue') },
  'pages/yy/wd-wdqx': { title: '产品要素权限', load: () => import('../products/SightRights.vue') },
  'pages/yy/wd-wdqx-yh': { title: '产品要素权限设置', load: () => import('../products/SightHolders.vue') },
  'pages/yy/wd-wdsq': { title: '产品要素申请', load: () => import('../products/AccessApplication.vue') },
  'pages/yy/wd-wdsqck': { title: '产品要素查看', load: () => import('../products/SightGranted.vue') },
} satisfies Record<string, Route>
