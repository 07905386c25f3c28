/** The form of a company that wants to join: its fields, what each step needs, and what is wrong with an entry. */
import type { TextKeys } from '@/utils/i18n'
import type { CompanyForm } from '@/api/modules/merchant'

export const emptyCompany = (): CompanyForm => ({
  company_name: '',
  credit_code: '',
  company_type: '',
  company_type_name: '',
  registered_capital: '',
  establishment_date: '',
  business_start_date: '',
  business_end_date: '',
  registered_address: '',
  business_scope: '',
  legal_person_name: '',
  legal_person_id: '',
  id_card_front: '',
  id_card_back: '',
  contact_person: '',
  contact_phone: '',
  contact_email: '',
  backup_phone: '',
  company_website: '',
})

/** Their numbers count from 1. */
export const COMPANY_TYPES = ['typeLlc', 'typeJoint', 'typeSole', 'typePartnership', 'typeIndividual', 'typeOther'] as const

const PHONE = /^1[3-9]\d{9}$/
const atLeast = (length: number) => (text: string) => text.length >= length

/** Under which name an entry's problem is kept, and the text that names it. */
type Problem = [field: string, text: TextKeys['merchantCompanyInfoPage']]
interface Check {
  field: keyof CompanyForm
  missing?: TextKeys['merchantCompanyInfoPage']
  wrong: TextKeys['merchantCompanyInfoPage']
  isRight: (text: string) => boolean
}

/** In the order in which they are made, by step; the last ones belong to none. */
const CHECKS: Check[][] = [
  [
    { field: 'company_name', missing: 'errCompanyNameRequired', wrong: 'errCompanyNameMin', isRight: atLeast(2) },
    { field: 'credit_code', missing: 'errCreditCodeRequired', wrong: 'errCreditCodeLen', isRight: ({ length }) => length === 18 },
    { field: 'registered_capital', missing: 'errCapitalRequired', wrong: 'errCapitalPositive', isRight: (text) => Number(text) > 0 },
    { field: 'registered_address', missing: 'errAddressRequired', wrong: 'errAddressMin', isRight: atLeast(5) },
    { field: 'business_scope', missing: 'errScopeRequired', wrong: 'errScopeMin', isRight: atLeast(10) },
  ],
  [
    { field: 'legal_person_name', missing: 'errLegalNameRequired', wrong: 'errLegalNameMin', isRight: atLeast(2) },
    { field: 'legal_person_id', missing: 'errLegalIdRequired', wrong: 'errLegalIdLen', isRight: ({ length }) => length === 18 },
  ],
  [
    { field: 'contact_person', missing: 'errContactNameRequired', wrong: 'errContactNameMin', isRight: atLeast(2) },
    { field: 'contact_phone', missing: 'errContactPhoneRequired', wrong: 'errContactPhoneInvalid', isRight: (text) => PHONE.test(text) },
    {
      field: 'contact_email',
      missing: 'errContactEmailRequired',
      wrong: 'errContactEmailInvalid',
      isRight: (text) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text),
    },
  ],
  [
    { field: 'backup_phone', wrong: 'errContactPhoneInvalid', isRight: (text) => PHONE.test(text) },
    { field: 'company_website', wrong: 'errWebsiteInvalid', isRight: (text) => /^https?:\/\/.+/.test(text) },
  ],
]

function problemOf(form: CompanyForm, { field, missing, wrong, isRight }: Check): Problem | undefined {
  const text = String(form[field]).trim()
  if (!text) return missing ? [field, missing] : undefined
  return isRight(text) ? undefined : [field, wrong]
}

/** What is wrong with one field alone. */
export const problemAtField = (form: CompanyForm, field: keyof CompanyForm): Problem | undefined =>
  CHECKS.flat()
    .filter((check) => check.field === field)
    .map((check) => problemOf(form, check))
    .find(Boolean)

/** Of two dates the first must come before the second; one alone is fine. */
export const periodProblem = ({ business_start_date: start, business_end_date: end }: CompanyForm): Problem | undefined =>
  start && end && start >= end ? ['business_period', 'errBusinessPeriodOrder'] : undefined

/** The first thing that is wrong with a step; without one, with the whole form. */
export function findProblem(form: CompanyForm, step?: number): Problem | undefined {
  for (const [index, checks] of CHECKS.entries()) {
    if (step !== undefined && step !== index) continue
    for (const check of checks) {
      const problem = problemOf(form, check)
      if (problem) return problem
    }
    const problem = index === 0 && periodProblem(form)
    if (problem) return problem
  }
  return undefined
}

/** In which step a field stands. */
export const stepOf = (field: string): number => {
  const index = CHECKS.findIndex((checks) => checks.some((check) => check.field === field))
  return field === 'business_period' ? 0 : Math.min(2, index)
}

const NEEDED: (keyof CompanyForm)[][] = [
  ['company_name', 'credit_code', 'company_type', 'registered_capital', 'establishment_date', 'registered_address', 'business_scope'],
  ['legal_person_name', 'legal_person_id', 'id_card_front', 'id_card_back'],
  ['contact_person', 'contact_phone', 'contact_email'],
]
/** What a step still lacks though all that was typed is right: something to choose. */
export const missingIn = (form: CompanyForm, step: number) => NEEDED[step]?.find((field) => !form[field])

/** Takes over what the server has, in fields that still hold what it had before: an entry of the member's stays. */
export function takeOver<Form extends object>(form: Form, storedForm: Form, answer: Partial<Form>): void {
  for (const field of Object.keys(storedForm) as (keyof Form)[]) {
    const value = answer[field]
    if (value === undefined || value === null || form[field] !== storedForm[field]) continue
    Object.assign(form, { [field]: value })
    Object.assign(storedForm, { [field]: value })
  }
}
