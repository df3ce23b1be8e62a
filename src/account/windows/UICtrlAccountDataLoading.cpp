#include "account/windows/UICtrlAccountDataLoading.h"

#include "ui/guides/CommonGuideHelper.h"

namespace account {

void UICtrlAccountDataLoading::OnShow() { ui::CommonGuideHelper::TryCloseGuideAndGroupNext(); }

AccountDataLoading::AccountDataLoading() : m_screen(UICtrlAccountDataLoading::OpenUI()) {
  if (m_screen) ++m_screen->Waiting;
}

AccountDataLoading::~AccountDataLoading() {
  if (m_screen && --m_screen->Waiting == 0) m_screen->Destroy();
}

}  // namespace account
