import { reactive, ref } from 'vue'
import { reading } from '../app/reading'
import { officeDay } from './office-clock'

/** What is read for a day that the user chooses, at first the office's today. */
export function dayReading<T>(read: (riqi: string) => Promise<T>) {
  const riqi = ref('')
  const answer = reading(async () => read((riqi.value ||= await officeDay())))

  function choose(day: string) {
    riqi.value = day
    return answer.loadAnew()
  }

  return { day: reactive({ riqi, choose }), answer }
}
