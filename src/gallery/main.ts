import { createApp } from 'vue'
import { createPinia } from 'pinia'
import '@/base.css'
import { i18n } from '@/core/locale/i18n'
import { setupDirectives } from '@/core/directives'
import { installTheme } from '@/core/theme/theme'
import Gallery from './Gallery.vue'

const app = createApp(Gallery)
// Without persistence: what is tried here stays out of the app's storage.
app.use(createPinia())
app.use(i18n)
setupDirectives(app)
installTheme()
app.mount('#gallery')
