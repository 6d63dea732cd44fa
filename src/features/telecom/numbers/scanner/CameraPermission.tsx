import { SVButton, SVEmptyState } from "../../../../ui";

interface CameraPermissionProps {
  isDarkMode: boolean;
  isRefusedForGood: boolean;
  onRequest: () => void;
  onOpenSettings: () => void;
}

/** What the scanner needs the camera for, and how to allow it. */
export function CameraPermission(props: CameraPermissionProps) {
  const { isDarkMode, isRefusedForGood, onRequest, onOpenSettings } = props;
  return isRefusedForGood ? (
    <SVEmptyState
      isDarkMode={isDarkMode}
      icon="camera-outline"
      title="الكاميرا غير مسموحة لتطبيق Sarvo"
      description="افتح إعدادات التطبيق، ثم «الأذونات»، واسمح بالكاميرا. بعدها عد إلى هنا ويبدأ الماسح."
    >
      <SVButton isDarkMode={isDarkMode} title="فتح الإعدادات" onPress={onOpenSettings} />
    </SVEmptyState>
  ) : (
    <SVEmptyState
      isDarkMode={isDarkMode}
      icon="camera-outline"
      title="يقرأ الماسح الرقم بالكاميرا"
      description="تُقرأ الصورة على هذا الهاتف ثم تُحذف فورًا، ولا تُرسل إلى أحد."
    >
      <SVButton isDarkMode={isDarkMode} title="السماح بالكاميرا" onPress={onRequest} />
    </SVEmptyState>
  );
}
