#include "account/windows/UICtrlAccountDataLoading.h"

#include "ui/core/UIServices.h"

namespace account {

void UICtrlAccountDataLoading::OnShow() { ui::UIServices::Current().TryCloseGuideAndGroupNext(); }

AccountDataLoading::AccountDataLoading() : m_screen(UICtrlAccountDataLoading::OpenUI()) {
  if (m_screen) ++m_screen->Waiting;
}

AccountDataLoading::~AccountDataLoading() {
  if (m_screen && --m_screen->Waiting == 0) m_screen->Destroy();
}

}  // namespace account
