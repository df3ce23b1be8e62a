/*
 * Shows one film on a stage and runs everything around it by a clock of its own. OnShow chooses
 * the template, fits it to the screen and learns its length; Tick then moves the ring and brings
 * the cross, the thanks and the close as their moments pass. Buttons, back key and clock all close
 * through OnClickClose, and OnEnd tells the asker whether the film ran to its end.
 */
#include "trial/UICtrlHouseFilm.h"

#include <cmath>

#include "assets/AssetManager.h"
#include "core/utils/Screen.h"
#include "engine/content/Template.h"

namespace adverts {
namespace {

struct HouseFilm {
  const char *name, *content;  // the group of assets that it shows
};
constexpr HouseFilm kFilms[] = {{"Garden", ""},
                                {"Pinata", "hotfix_pinata"},
                                {"Cascade", ""},
                                {"FlyDog", "flydogactivity"},
                                {"Fair", "minibuildareas_4"},
                                {"Digging", "templedigging"}};
constexpr float kUntilSkip = 5, kThanks = 4;  // seconds
// The length when no template could be made, so that the page still runs down and closes.
constexpr float kWithoutFilm = 8;

}  // namespace

std::string UICtrlHouseFilm::NameOf(int number) {
  // Numbers go round: with six films, 7 gives the second. The cast keeps a negative number within
  // the list too.
  const HouseFilm& film = kFilms[size_t(number) % std::size(kFilms)];
  // While a film's assets aren't ready the first one stands in for it.
  return assets::AssetManager::IsGroupReady(film.content) ? film.name : kFilms[0].name;
}

void UICtrlHouseFilm::RegisterEvent() {
  AddUIClickEvent(uiview->SkipBtn, [this] { OnClickClose(); });
  AddUIClickEvent(uiview->ContinueBtn, [this] { OnClickClose(); });
}

void UICtrlHouseFilm::OnShow() {
  m_time = 0;
  m_length = kWithoutFilm;
  if (m_data.Film.empty()) m_data.Film = NameOf(0);
  engine::Node* film = engine::Instantiate("HouseFilm" + m_data.Film, uiview->Stage.Get());
  if (film) {  // drawn for a page of this size, of which it always shows the middle
    constexpr engine::Vec2 kPage{1080, 1920};
    const engine::Vec2 screen = engine::RectTransform::Ensure(*uiview->Stage).Size();
    // The larger ratio covers the whole stage: 1080 by 2400 gives 1 and 1.25, so the film grows by
    // 1.25 and loses some of its sides.
    film->SetLocalScale(std::max(screen.x / kPage.x, screen.y / kPage.y));
    m_length = film->Get<engine::Animation>()->Play();
  }
  uiview->SkipBtn.SetActive(false);
  uiview->Thanks.SetActive(false);
  uiview->Reward.SetActive(!m_data.IsPage);
}

void UICtrlHouseFilm::Tick() {
  // Keeps the old time beside the new one, so comesNow holds in the single tick that crosses a
  // moment: from 4.99 to 5.01 for 5.
  const float before = std::exchange(m_time, m_time + core::Utils::GetFixedUnscaledDeltaTime());
  const auto comesNow = [&](float moment) { return before < moment && m_time >= moment; };
  const float left = std::max(0.0f, m_length - m_time);
  uiview->RingFill->fillAmount = left / m_length;
  // Rounded up, so 0.2 seconds still read as 1, and 0 comes only with the end.
  uiview->Seconds->SetString(std::to_string(int(std::ceil(left))));
  if (comesNow(kUntilSkip)) {
    uiview->SkipBtn.SetActive(true);
    if (m_data.Choice == "skipped") return OnClickClose();
  }
  if (comesNow(m_length)) ShowThanks();
  // A film of 8 seconds closes by itself at 12.
  if (comesNow(m_length + kThanks)) OnClickClose();
}

void UICtrlHouseFilm::ShowThanks() {
  uiview->SkipBtn.SetActive(false);
  uiview->Thanks.SetActive(true);
}

bool UICtrlHouseFilm::AndroidBackPressed() {
  // The key is always used up here, but closes nothing before the cross is due.
  if (m_time >= kUntilSkip) OnClickClose();
  return true;
}

void UICtrlHouseFilm::OnClickClose() { Destroy(); }

// Whatever ended it.
void UICtrlHouseFilm::OnEnd() {
  // The callback is taken out before it is called, so it can't be called twice. Closing during the
  // thanks still counts as watched.
  if (const auto end = std::exchange(m_data.OnEnd, nullptr)) end(m_time >= m_length);
}

}  // namespace adverts
