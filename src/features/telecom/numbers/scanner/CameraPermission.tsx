/*
 * Shows one of two explanations in place of the camera picture, each with the single button that
 * can help in that state. It keeps no state: the permission's owner passes the answer in and
 * handles both presses.
 */
import { SVButton, SVEmptyState } from "../../../../ui";

interface CameraPermissionProps {
  /**
   * True leads to the app's settings, false to another request, so only one of the two callbacks
   * can be reached at a time.
   */
  isRefusedForGood: boolean;
  onRequest: () => void;
  onOpenSettings: () => void;
}

/** What the scanner needs the camera for, and how to allow it. */
export function CameraPermission({ isRefusedForGood, onRequest, onOpenSettings }: CameraPermissionProps) {
  return isRefusedForGood ? (
    <SVEmptyState
      icon="camera-outline"
      title="لا يُسمح لتطبيق Sarvo باستخدام الكاميرا"
      description="افتح إعدادات التطبيق، ثم «الأذونات»، واسمح بالكاميرا. بعدها عد إلى هنا ويبدأ الماسح."
    >
      <SVButton title="فتح الإعدادات" onPress={onOpenSettings} />
    </SVEmptyState>
  ) : (
    <SVEmptyState
      icon="camera-outline"
      title="يقرأ الماسح الرقم بالكاميرا"
      description="تُقرأ الصورة على هذا الهاتف ثم تُحذف فورًا، ولا تُرسل إلى أحد."
    >
      <SVButton title="السماح بالكاميرا" onPress={onRequest} />
    </SVEmptyState>
  );
}
