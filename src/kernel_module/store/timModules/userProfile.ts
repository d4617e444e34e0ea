/*
 * Keeps two messaging profiles in memory and, whenever `profile` is replaced, stores it merged
 * with the current user's photo.
 */
import { defineStore } from 'pinia'
import type { ImProfile } from '@/phone/messaging'
import { setStorage } from '@/phone/storage'
import { currentUser } from '../../tools/calls/session'
import { personal } from '../sessionEnd'

export type Profile = Partial<ImProfile> & { id?: string }

/** The user's profile in the messaging service. The photo always comes from the user's own record. */
export const useUserProfileStore = personal(
  defineStore('userProfile', {
    state: () => ({ profile: {} as Profile, userProfile: {} as Profile }),
    getters: {
      myInfo: ({ profile }): Profile => ({ ...profile, avatar: currentUser().photo }),
    },
    actions: {
      updateMyInfo(profile: Profile) {
        this.profile = profile
        // The getter derives from `profile`, so this must follow the assignment, or the previous
        // profile would be stored.
        setStorage('myInfo', this.myInfo)
      },
      updateUserProfile(profile: Profile) {
        this.userProfile = profile
      },
      // Empties only the state; the stored `myInfo` stays.
      resetUser() {
        this.profile = {}
        this.userProfile = {}
      },
    },
  }),
)
