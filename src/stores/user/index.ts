/** Who is logged in, with the figures that several pages show. */
import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import type { SessionBundle, UserInfo } from '@/api/types'
import { getAccessToken, getStoredUserInfo, saveSession, setMemoryToken } from '@/utils/auth'

export const emptyUserInfo = (): UserInfo => ({
  id: undefined, nickname: '', avatar: '', phone: '', gender: 0, birthday: '', signature: '', email: '', user_level: 1, level_name: '',
  level_info: undefined, points: 0, total_points: 0, signed_days: 0, total_days: 0, last_sign_date: '', available_integral: 0,
  frozen_integral: 0, total_integral: 0, followers_count: 0, exp: 0, growth_value: 0, tags: [], created_at: '',
})

export const useUserStore = defineStore('user', () => {
  const userInfo = ref(emptyUserInfo())
  const token = ref('')
  const isLogin = ref(false)
  const isLoggedIn = computed(() => isLogin.value && !!token.value)
  const integralBalance = computed(() => userInfo.value.available_integral || 0)

  function init(): void {
    token.value = getAccessToken()
    isLogin.value = !!token.value
    userInfo.value = token.value ? getStoredUserInfo() ?? userInfo.value : emptyUserInfo()
  }

  async function login(bundle: SessionBundle): Promise<SessionBundle> {
    saveSession(bundle.token, bundle.user_info, bundle.expires_in, bundle.refresh_token)
    setMemoryToken(bundle.token)
    init()
    return bundle
  }

  return { userInfo, token, isLogin, isLoggedIn, integralBalance, init, login }
})
