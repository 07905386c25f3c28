import { defineTexts } from '@/utils/i18n'

/** Hosts refuse dialogs whose buttons are longer than four Chinese or eight Latin characters. */
defineTexts({
  diagnostics: {
    title: ['应用错误诊断', 'App diagnostics'],
    panelTitle: ['应用错误诊断（点面板任意处：复制并关闭）', 'App diagnostics (tap anywhere to copy and close)'],
    copyAndClose: ['复制诊断信息并关闭', 'Copy the diagnostics and close'],
    copy: ['复制诊断', 'Copy'],
    close: ['关闭', 'Close'],
  },
  buildGuard: {
    readyTitle: ['发现新版本', 'A new version is ready'],
    readyText: [
      '新版本已下载完成，重启后生效。为避免当前操作丢失，请自行选择时机。',
      'It starts with the next restart. Choose a moment when nothing here can get lost.',
    ],
    restart: ['立即重启', 'Restart'],
    later: ['稍后', 'Later'],
    forceTitle: ['请更新后使用', 'Please update first'],
    forceText: [
      '当前版本过旧，页面可能显示异常。点击「立即更新」重启到最新版本。',
      'This version is too old and pages may look wrong. Tap "Update" to restart with the newest one.',
    ],
    updateNow: ['立即更新', 'Update'],
    reopenTitle: ['请重新进入', 'Please open it again'],
    reopenText: ['请退出小程序后重新打开，即可加载最新版本。', 'Close the mini program and open it again to load the newest version.'],
    gotIt: ['知道了', 'Got it'],
  },
  packageUpdate: {
    title: ['发现新版本', 'A new version is ready'],
    notes: ['请下载安装最新版本', 'Please download and install the newest version'],
    installYourself: ['下载完成后请手动安装。', 'Install it yourself once it is downloaded.'],
    download: ['立即下载', 'Download'],
    later: ['稍后', 'Later'],
    copied: ['下载链接已复制', 'Download link copied'],
    newest: ['已是最新版本', 'You have the newest version'],
    noResources: [
      '本版本已关闭应用内热更新，请到应用市场或官网下载最新整包',
      'Updates inside the app are off; get the newest package from the app store or our site',
    ],
  },
  blankPage: {
    title: ['页面加载异常', 'This page did not load'],
    text: [
      '当前页面没有正常显示。可先重新加载；仍然不行就清除本地缓存重进（不会退出登录）。',
      'Try loading it again. If that does not help, clear the local cache; you stay logged in.',
    ],
    reload: ['重新加载', 'Load again'],
    clear: ['清除缓存', 'Clear'],
  },
  runtimeError: {
    title: ['运行异常（请截图反馈）', 'Something went wrong (please send a screenshot)'],
    unknown: ['未知异常', 'Unknown error'],
    later: ['系统遇到问题，请稍后再试', 'Something went wrong. Try again later'],
    gotIt: ['知道了', 'Got it'],
  },
  manualCode: {
    title: ['手工输入', 'Enter it'],
    placeholder: ['请输入取货码 / 票号 / 核销码', 'Pickup, ticket or coupon code'],
    kinds: {
      table: ['请输入桌号，比如 A3', 'Table number, such as A3'],
      goods: ['请输入条码下面的数字', 'The digits below the bars'],
      guest: ['请输入顾客出示的码', "The guest's code"],
      voucher: ['请输入核销码', 'Coupon code'],
      ticket: ['请输入票号', 'Ticket number'],
      treasure: ['请输入现场的码', 'The code on the spot'],
      scene: ['请输入码上的数字', 'The number on the code'],
    },
    confirm: ['确认', 'Confirm'],
    cancel: ['取消', 'Cancel'],
    empty: ['内容不能为空，请重新输入', 'Nothing was typed; please try again'],
  },
  /** Said before Android asks. */
  permissions: {
    location: ['需要位置权限', 'Location'],
    locationFor: ['用来展示附近的门店和城市内容，记录运动轨迹。', 'To show shops and places nearby, and to record your runs.'],
    camera: ['需要相机权限', 'Camera'],
    cameraFrom: ['拍摄', 'Camera'],
    cameraFor: ['用来拍照上传和扫码。', 'To take pictures and to scan codes.'],
    album: ['需要相册权限', 'Photos'],
    albumFrom: ['从相册选择', 'Choose from the album'],
    albumFor: ['用来选择要上传的照片和视频。', 'To choose the pictures and films that you upload.'],
    saving: ['需要存储权限', 'Storage'],
    savingFor: ['用来把海报和图片存到相册。', 'To save posters and pictures in your album.'],
    photoPlaces: ['需要照片的位置信息', 'Places of your photos'],
    photoPlacesFor: ['用来从照片里找到你去过的地方。', 'To find in your photos where you have been.'],
    bluetooth: ['需要蓝牙权限', 'Bluetooth'],
    bluetoothFor: ['用来搜索并连接附近的码表和心率带。', 'To find and connect a sensor nearby.'],
    notification: ['需要通知权限', 'Notifications'],
    notificationFor: ['用来提醒订单进度和新消息。', 'To tell you of orders and new messages.'],
    goOn: ['继续', 'Go on'],
  },
  scanHelp: {
    noPermissionTitle: ['相机权限未开启', 'The camera is not allowed'],
    noPermissionText: [
      '扫码需要相机权限。可在系统「设置 - 应用权限」中允许「相机」后重试，或直接手工输入下方编号。',
      'Scanning needs the camera. Allow it in the system settings and try again, or type the code.',
    ],
    noScannerTitle: ['扫码未能启动', 'The scanner did not start'],
    noScannerText: [
      '未能调起相机扫码（可能是相机权限未开启，或当前机型 / 码型暂不支持）。可改为手工输入下方编号，效果一致。',
      'The camera may not be allowed, or this device cannot read the code. Type the code instead; it works the same.',
    ],
    settings: ['去设置', 'Settings'],
    cancel: ['取消', 'Cancel'],
  },
  pushMessage: { reward: ['内容奖励到账', 'Your reward has arrived'] },
})
