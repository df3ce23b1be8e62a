/*
 * Shows the advert of an end page either before or after it. Both functions ask ComesBefore with
 * opposite sense, so under one setting only one of them shows it, and the other calls back at
 * once.
 */
#include "level/windows/end/EndPageAdvert.h"

#include "adverts/Adverts.h"
#include "level/windows/RemoteSettings.h"

namespace level {
using adverts::Adverts;

namespace {

const char* PlaceOf(EndPage page) { return page == EndPage::Succeed ? "succeedpage" : "failedpage"; }

bool ComesBefore(EndPage page) {
  const EndPageAdverts early = EndPageAdverts::Get();
  return page == EndPage::Succeed ? early.success : early.fail;
}

bool s_isPageAdvertShown = false;

void ShowIf(bool isDue, EndPage page, const std::function<void()>& then) {
  if (!isDue) return then();
  // Set before the advert is asked for, and cleared before going on, so that the callback already
  // sees it as gone.
  s_isPageAdvertShown = true;
  Adverts::ShowPage(PlaceOf(page), [then] {
    s_isPageAdvertShown = false;
    then();
  });
}

}  // namespace

bool IsEndPageAdvertShown() { return s_isPageAdvertShown; }
void PreloadAdvertFor(EndPage page) { Adverts::PreloadPage(PlaceOf(page)); }
void ShowAdvertBefore(EndPage page, const std::function<void()>& then) {
  ShowIf(ComesBefore(page), page, then);
}
void ShowAdvertAfter(EndPage page, const std::function<void()>& then) {
  ShowIf(!ComesBefore(page), page, then);
}

}  // namespace level
