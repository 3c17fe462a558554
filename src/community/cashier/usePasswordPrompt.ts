import { computed, reactive, ref } from 'vue'
import { failureText } from '@/kit/failure'
import { showFailure, useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { encrypt } from '@/community/core/cipherUtils'
import { needsLogin } from '@/community/core/http'

/**
 * Drives a `PaymantUpPop`: `<PaymantUpPop v-bind="prompt.popup" />`. `send` gets the encrypted password. The popup closes
 * when it resolves, and stays open with the reason when it rejects. `withToast` shows that as a toast, too.
 */
export function usePasswordPrompt(send: (password: string) => Promise<unknown>, { withToast = false } = {}) {
  const show = ref(false)
  const errorMsg = ref('')

  const submit = useAction(
    async (digits: string) => {
      errorMsg.value = ''
      await send(encrypt(digits))
      show.value = false
    },
    {
      onFailure(reason) {
        if (needsLogin(reason)) show.value = false
        else errorMsg.value = failureText(reason, t('failure.network'))
        // Whoever has closed the popup meanwhile sees no text in it.
        if (withToast || !show.value) showFailure(reason)
      },
    },
  )

  function ask(): void {
    errorMsg.value = ''
    show.value = true
  }

  const popup = computed(() => ({
    show: show.value,
    errorMsg: errorMsg.value,
    loading: submit.isBusy,
    'onUpdate:show': (isShown: boolean) => (show.value = isShown),
    onFinishUp: submit,
  }))

  return reactive({ ask, popup, isBusy: computed(() => submit.isBusy) })
}
