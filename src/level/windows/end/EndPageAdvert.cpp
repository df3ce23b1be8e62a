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

void ShowIf(bool isDue, EndPage page, std::function<void()> then) {
  isDue ? Adverts::ShowPage(PlaceOf(page), std::move(then)) : then();
}

}  // namespace

void PreloadAdvertFor(EndPage page) { Adverts::PreloadPage(PlaceOf(page)); }
void ShowAdvertBefore(EndPage page, std::function<void()> then) {
  ShowIf(ComesBefore(page), page, std::move(then));
}
void ShowAdvertAfter(EndPage page, std::function<void()> then) {
  ShowIf(!ComesBefore(page), page, std::move(then));
}

}  // namespace level
