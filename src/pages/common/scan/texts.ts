/*
 * Holds the fixed wording of the scanning page in each shipped language and hands out one
 * language's set at a time. A language code goes through shippedLanguage, which settles on a key
 * of the table, and the matching block is returned whole. The permission code puts some of these
 * texts into its dialog. The camera code only names a text by its key (noScanner, noCamera or
 * goSetting) and never sees the wording, so renaming one of those keys here means changing the
 * Problem type there as well.
 */
import { shippedLanguage, type ShippedLanguage } from '@/core/locale/languages'

/** The scanning page's own texts: it speaks the user's language whatever pack the tenant has. */
interface ScanTexts {
  /**
   * Names the act of scanning. The wording is about codes in general, not QR codes alone, in the
   * languages that name a code at all.
   */
  scan: string
  /**
   * An invitation to touch for light. It is worded for switching on only; whether the light is on
   * is kept apart from the texts, in the camera code's own light ref.
   */
  light: string
  /**
   * Tells the user what to point the camera at. The translations are not word for word: the two
   * Chinese ones name barcodes and the device's label too, the others only the QR code.
   */
  tip: string
  /**
   * Heading for the reason why the camera is wanted. It belongs with authContent, so change the
   * two together.
   */
  authTitle: string
  /**
   * The reason itself, in one sentence. It speaks of uses beyond scanning, such as uploading
   * photos and changing pictures, because the camera permission covers the app and not this page
   * alone.
   */
  authContent: string
  /**
   * The way out of the settings dialog. Choosing it calls the leave function that the page handed
   * to useCameraPermission, so here it gives up scanning and does not merely close the dialog.
   */
  cancel: string
  /**
   * The other button of the settings dialog; choosing it opens the app's settings in the system.
   */
  confirm: string
  /**
   * Serves twice: as the body of the dialog shown once Android reports a refusal for good, and as
   * the problem key when permission is missing or opening the camera fails as denied. The wording
   * has to make sense in both places.
   */
  goSetting: string
  /**
   * Title of the dialog whose body is goSetting. It is a neutral word for a notice, as the body
   * carries the message.
   */
  settingPrompt: string
  /**
   * Offers typing the number in place of scanning it. The noScanner text points to the same way
   * out, so keep the two wordings in step.
   */
  typeIn: string
  /**
   * Chosen when the scanner reports itself unavailable. That is tested before permission is asked
   * for, so a user who reads this has not been troubled with a camera question on that attempt.
   */
  noScanner: string
  /**
   * Chosen when opening the camera throws anything but a PhoneError of kind 'denied'; a denial
   * leads to goSetting instead, since the settings can cure that.
   */
  noCamera: string
  /**
   * Words for the case where switchLight answers false: no camera view is open, or the torch did
   * not obey. The light ref keeps its former value then.
   */
  noLight: string
  /**
   * Speaks of a picture, not of the live camera: a live view without a code is no failure, it just
   * goes on looking.
   */
  noCode: string
}

/**
 * Record over ShippedLanguage makes the compiler keep this table complete: a newly shipped
 * language does not build until it has a block here, and a block that lacks a text or has an extra
 * one does not build either. A new text therefore has to be added to the interface and to each
 * language in the same change. The strings are plain, with no placeholders to fill.
 */
const texts: Record<ShippedLanguage, ScanTexts> = {
  en_US: {
    scan: 'Scan Code',
    light: 'Touch to illuminate',
    tip: 'Please scan the device QR code',
    authTitle: 'Instruction for requesting camera/webcam permission',
    authContent:
      'convenient for you to use this function to take photos and upload your photos/videos, or for changing avatars, changing plant pictures, saving albums, downloading, etc.',
    cancel: 'cancel',
    confirm: 'confirm',
    goSetting: 'Please go to the settings page to enable camera permissions',
    settingPrompt: 'Prompt',
    typeIn: 'Enter manually',
    noScanner: 'This browser cannot read codes. Please use the phone app or type the number in.',
    noCamera: 'The camera cannot be opened.',
    noLight: 'The light cannot be switched on.',
    noCode: 'No code was found in the picture.',
  },
  zh_CN: {
    scan: '扫码',
    light: '轻触照亮',
    tip: '请扫描设备标签/机身上的二维码/条形码',
    authTitle: '对相机/摄像头权限申请说明',
    authContent: '便于您使用该功能拍照上传您的照片/视频或用于更换头像、保存相册、扫码、下载等场景',
    cancel: '取消',
    confirm: '确定',
    goSetting: '请前往设置页开启相机权限',
    settingPrompt: '提示',
    typeIn: '手动输入',
    noScanner: '此浏览器无法识别二维码/条形码，请使用手机APP或手动输入。',
    noCamera: '无法打开相机。',
    noLight: '无法打开照明灯。',
    noCode: '图片中未识别到二维码/条形码。',
  },
  zh_TW: {
    scan: '掃描',
    light: '輕觸照亮',
    tip: '請掃描設備標籤/機身上的QR Code/條碼',
    authTitle: '相機/攝影機權限申請說明',
    authContent: '便於您使用此功能拍照上傳照片/影片，或用於更換大頭貼、更換電站圖片、儲存相簿、下載等情境',
    cancel: '取消',
    confirm: '確定',
    goSetting: '請前往設定頁開啟相機權限',
    settingPrompt: '提示',
    typeIn: '手動輸入',
    noScanner: '此瀏覽器無法辨識QR Code/條碼，請使用手機App或手動輸入。',
    noCamera: '無法開啟相機。',
    noLight: '無法開啟照明燈。',
    noCode: '圖片中未辨識到QR Code/條碼。',
  },
  de_DE: {
    scan: 'Code scannen',
    light: 'Für Licht tippen',
    tip: 'Scannen Sie den QR-Code des Geräts',
    authTitle: 'Warum die App die Kamera braucht',
    authContent:
      'Damit können Sie Codes scannen, Fotos und Videos aufnehmen und hochladen sowie Profil- und Anlagenbilder ändern.',
    cancel: 'Abbrechen',
    confirm: 'Bestätigen',
    goSetting: 'Erlauben Sie den Zugriff auf die Kamera in den Einstellungen',
    settingPrompt: 'Hinweis',
    typeIn: 'Von Hand eingeben',
    noScanner:
      'Dieser Browser kann keine Codes lesen. Nutzen Sie die App auf dem Smartphone oder geben Sie die Nummer ein.',
    noCamera: 'Die Kamera lässt sich nicht öffnen.',
    noLight: 'Das Licht lässt sich nicht einschalten.',
    noCode: 'Im Bild wurde kein Code gefunden.',
  },
  es_ES: {
    scan: 'Escanear código',
    light: 'Toque para iluminar',
    tip: 'Escanee el código QR del equipo',
    authTitle: 'Por qué la app necesita la cámara',
    authContent:
      'Le permite escanear códigos, hacer y subir fotos y vídeos, y cambiar su foto de perfil o las imágenes de la planta.',
    cancel: 'Cancelar',
    confirm: 'Confirmar',
    goSetting: 'Active el permiso de la cámara en los ajustes',
    settingPrompt: 'Aviso',
    typeIn: 'Introducir a mano',
    noScanner: 'Este navegador no lee códigos. Use la app del teléfono o escriba el número.',
    noCamera: 'No se puede abrir la cámara.',
    noLight: 'No se puede encender la luz.',
    noCode: 'No se encontró ningún código en la imagen.',
  },
  fr_FR: {
    scan: 'Scanner un code',
    light: 'Toucher pour éclairer',
    tip: 'Scannez le code QR de l’appareil',
    authTitle: 'Pourquoi l’application a besoin de l’appareil photo',
    authContent:
      'Il permet de scanner des codes, de prendre et d’envoyer des photos et des vidéos, et de changer votre photo de profil ou les images de la centrale.',
    cancel: 'Annuler',
    confirm: 'Confirmer',
    goSetting: 'Autorisez l’accès à l’appareil photo dans les réglages',
    settingPrompt: 'Information',
    typeIn: 'Saisir à la main',
    noScanner:
      'Ce navigateur ne lit pas les codes. Utilisez l’application du téléphone ou saisissez le numéro.',
    noCamera: 'Impossible d’ouvrir l’appareil photo.',
    noLight: 'Impossible d’allumer la lampe.',
    noCode: 'Aucun code trouvé dans l’image.',
  },
  it_IT: {
    scan: 'Scansiona codice',
    light: 'Tocca per illuminare',
    tip: 'Scansiona il codice QR del dispositivo',
    authTitle: 'Perché l’app richiede la fotocamera',
    authContent:
      'Permette di scansionare codici, scattare e caricare foto e video e cambiare la foto del profilo o le immagini dell’impianto.',
    cancel: 'Annulla',
    confirm: 'Conferma',
    goSetting: 'Consenti l’accesso alla fotocamera nelle impostazioni',
    settingPrompt: 'Avviso',
    typeIn: 'Inserisci a mano',
    noScanner: 'Questo browser non legge i codici. Usa l’app sul telefono o inserisci il numero.',
    noCamera: 'Impossibile aprire la fotocamera.',
    noLight: 'Impossibile accendere la luce.',
    noCode: 'Nessun codice trovato nell’immagine.',
  },
  ko_KR: {
    scan: '코드 스캔',
    light: '눌러서 조명 켜기',
    tip: '장치의 QR 코드를 스캔하세요',
    authTitle: '카메라 권한 요청 안내',
    authContent:
      '코드 스캔, 사진 및 동영상 촬영과 업로드, 프로필 사진 및 발전소 사진 변경에 카메라를 사용해요.',
    cancel: '취소',
    confirm: '확인',
    goSetting: '설정에서 카메라 권한을 허용해 주세요',
    settingPrompt: '알림',
    typeIn: '직접 입력',
    noScanner: '이 브라우저는 코드를 읽을 수 없어요. 휴대폰 앱을 사용하거나 번호를 직접 입력하세요.',
    noCamera: '카메라를 열 수 없어요.',
    noLight: '조명을 켤 수 없어요.',
    noCode: '사진에서 코드를 찾지 못했어요.',
  },
  nl_NL: {
    scan: 'Code scannen',
    light: 'Tik voor licht',
    tip: 'Scan de QR-code van het apparaat',
    authTitle: 'Waarom de app de camera nodig heeft',
    authContent:
      'Hiermee scan je codes, maak en upload je foto’s en video’s en wijzig je je profielfoto of de foto’s van de installatie.',
    cancel: 'Annuleren',
    confirm: 'Bevestigen',
    goSetting: 'Sta toegang tot de camera toe in de instellingen',
    settingPrompt: 'Melding',
    typeIn: 'Handmatig invoeren',
    noScanner: 'Deze browser kan geen codes lezen. Gebruik de app op je telefoon of typ het nummer in.',
    noCamera: 'De camera kan niet worden geopend.',
    noLight: 'Het licht kan niet worden ingeschakeld.',
    noCode: 'Geen code gevonden in de afbeelding.',
  },
  pt_BR: {
    scan: 'Escanear código',
    light: 'Toque para iluminar',
    tip: 'Escaneie o QR code do dispositivo',
    authTitle: 'Por que o app precisa da câmera',
    authContent:
      'Permite escanear códigos, tirar e enviar fotos e vídeos e trocar a foto do perfil ou as imagens da usina.',
    cancel: 'Cancelar',
    confirm: 'Confirmar',
    goSetting: 'Permita o acesso à câmera nas configurações',
    settingPrompt: 'Aviso',
    typeIn: 'Digitar manualmente',
    noScanner: 'Este navegador não lê códigos. Use o app no celular ou digite o número.',
    noCamera: 'Não foi possível abrir a câmera.',
    noLight: 'Não foi possível acender a luz.',
    noCode: 'Nenhum código encontrado na imagem.',
  },
  pt_PT: {
    scan: 'Ler código',
    light: 'Toque para iluminar',
    tip: 'Leia o código QR do equipamento',
    authTitle: 'Porque é que a app precisa da câmara',
    authContent:
      'Permite ler códigos, tirar e enviar fotografias e vídeos e alterar a fotografia de perfil ou as imagens da central.',
    cancel: 'Cancelar',
    confirm: 'Confirmar',
    goSetting: 'Permita o acesso à câmara nas definições',
    settingPrompt: 'Aviso',
    typeIn: 'Introduzir manualmente',
    noScanner: 'Este navegador não lê códigos. Utilize a app no telemóvel ou escreva o número.',
    noCamera: 'Não é possível abrir a câmara.',
    noLight: 'Não é possível acender a luz.',
    noCode: 'Nenhum código encontrado na imagem.',
  },
  ru_RU: {
    scan: 'Сканировать код',
    light: 'Нажмите, чтобы включить свет',
    tip: 'Отсканируйте QR-код устройства',
    authTitle: 'Зачем приложению нужна камера',
    authContent:
      'Она нужна, чтобы сканировать коды, снимать и загружать фото и видео, менять фото профиля и изображения станции.',
    cancel: 'Отмена',
    confirm: 'Подтвердить',
    goSetting: 'Разрешите доступ к камере в настройках',
    settingPrompt: 'Подсказка',
    typeIn: 'Ввести вручную',
    noScanner:
      'Этот браузер не умеет считывать коды. Используйте приложение на телефоне или введите номер вручную.',
    noCamera: 'Не удалось открыть камеру.',
    noLight: 'Не удалось включить свет.',
    noCode: 'На изображении не найден код.',
  },
  tr_TR: {
    scan: 'Kod tara',
    light: 'Aydınlatmak için dokunun',
    tip: 'Cihazın QR kodunu tarayın',
    authTitle: 'Uygulamanın kameraya neden ihtiyacı var',
    authContent:
      'Kod taramak, fotoğraf ve video çekip yüklemek, profil fotoğrafını ve santral resimlerini değiştirmek için kullanılır.',
    cancel: 'İptal',
    confirm: 'Onayla',
    goSetting: 'Ayarlardan kamera iznini açın',
    settingPrompt: 'Uyarı',
    typeIn: 'Elle gir',
    noScanner: 'Bu tarayıcı kod okuyamaz. Telefondaki uygulamayı kullanın veya numarayı elle girin.',
    noCamera: 'Kamera açılamadı.',
    noLight: 'Işık açılamadı.',
    noCode: 'Resimde kod bulunamadı.',
  },
}

/**
 * Takes any string, since shippedLanguage narrows it to a key of the table before the lookup. When
 * it settles on de_DE, for example, cancel reads 'Abbrechen'. The result is the table's own object
 * and not a copy, so callers must not write to it. It is also not reactive: after a change of
 * language the function has to be called again.
 */
export const scanTexts = (lang: string): ScanTexts => texts[shippedLanguage(lang)]
