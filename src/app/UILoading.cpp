/*
 * Covers a slow start with a page and holds back one callback until the first place can be seen.
 * ShowWhileStarting decides whether the page is needed; ShowPage creates it, waits for the main or
 * play state, lets the bar fill and destroys it. Meanwhile OnFrame moves the bar towards a
 * download's progress, an estimate from elapsed time, or the end once the game has started.
 */
#include "app/UILoading.h"

#include <algorithm>
#include <utility>

#include "app/AppStateManager.h"
#include "app/device/QualitySettingManager.h"
#include "app/MultipleLanguageManager.h"
#include "assets/AssetManager.h"
#include "assets/ContentSupply.h"
#include "assets/FestivalLoadingCache.h"
#include "core/time/DateTime.h"
#include "engine/content/Template.h"
#include "engine/draw/Sheets.h"
#include "engine/loop/Time.h"
#include "ui/core/ComingWindows.h"
#include "ui/core/GUIManager.h"

namespace app {
namespace {

constexpr float kAlmostThere = 0.99f;                                          // until it really is
constexpr float kChaseSpeed = 0.8f, kFillSpeed = 1.5f, kDownloadSpeed = 0.4f;  // of the bar, a second
constexpr float kLongestFrame = 0.1f;                                          // a stall doesn't let it jump

// Lands exactly on the target when it is near enough, which lets the bar reach 1: from 0.2 towards
// 0.9 with 0.05 at most gives 0.25, from 0.98 towards 1 gives 1.
float MoveTowards(float from, float to, float most) { return from + std::clamp(to - from, -most, most); }

bool HasStarted() {
  const AppStateManager& states = AppStateManager::Instance();
  return states.IsMainState() || states.IsGamePlayState();
}

bool s_isStarting = false;
int s_starts = 0;
std::function<void()> s_afterStart;

// For some frames: what is shown may bring more of it. On a busy phone that takes its time.
engine::Task<> UntilAllIsWhole() {
  constexpr float kLongestWait = 10;
  const auto isWhole = [] { return !ui::IsAnyWindowComing() && engine::AreSheetsHere(); };
  for (int i = 0; i < 3; ++i) {
    co_await engine::Until(isWhole, kLongestWait);
    co_await engine::NextFrame();
  }
}

float ExpectedSeconds() {
  switch (QualitySettingManager::Instance().QualityLevel) {
    case EQualityLevel::High:
      return 2.6f;
    case EQualityLevel::Middle:
      return 3.7f;
    default:
      return 6;
  }
}

}  // namespace

engine::Task<> UILoading::ShowWhileStarting() {
  constexpr double kQuick = 0.5;
  // A later call raises s_starts, so an earlier one that is still waiting finds its number
  // outdated and leaves the flag and the callback alone.
  const int start = ++s_starts;
  s_isStarting = true;
  s_afterStart = nullptr;
  const double due = engine::Time::Real() + kQuick;
  const auto isThere = [] { return HasStarted() && engine::AreSheetsHere(); };
  // Ready after 0.3 seconds, the game shows no page; not ready at 0.5, it gets one.
  auto isDecided = [=] { return isThere() || engine::Time::Real() >= due; };
  co_await engine::Until(isDecided);
  if (!isThere()) co_await ShowPage();
  co_await UntilAllIsWhole();  // home is seen before anything comes over it
  if (start != s_starts) co_return;
  s_isStarting = false;
  // The flag is down before the callback runs, so an AfterStart called from inside it runs at
  // once.
  if (const auto then = std::exchange(s_afterStart, nullptr)) then();
}

engine::Task<> UILoading::ShowPage() {
  if (MultipleLanguageManager::Instance().TextsRead() == 0) MultipleLanguageManager::Instance().ReadTexts();
  engine::Node* node =
      engine::Instantiate("UILoading", ui::GUIManager::Instance().CanvasOf(ui::ENGUILayer::Top));
  if (!node) co_return;
  // The page may be gone after any of the waits, so each use asks first, and a lost page counts as
  // full to end the wait.
  const engine::Ref<UILoading> page = node->Get<UILoading>();
  co_await engine::Until(&HasStarted);
  if (page) page->SetFullProgress();
  auto isFull = [page] { return !page || page->IsFull(); };
  co_await engine::Until(isFull);
  co_await UntilAllIsWhole();
  if (page) page->GetNode().Destroy();
}

bool UILoading::IsStarting() { return s_isStarting && engine::DoSheetsComeLater(); }

void UILoading::AfterStart(std::function<void()> then) {
  if (!IsStarting()) return then();
  // There is one place for a callback: a later one replaces the earlier.
  s_afterStart = std::move(then);
}

void UILoading::ForgetAfterStart() { s_afterStart = nullptr; }

void UILoading::OnCreated() {
  UIItemBase::OnCreated();
  engine::Guarded("[FestivalLoading] Using default background", [this] { ShowFestival(); });
  m_textsRead = MultipleLanguageManager::Instance().TextsRead();
  m_expectSecond = ExpectedSeconds();
  Restart(false);
}

void UILoading::ShowFestival() {
  using assets::FestivalLoadingCache;
  const auto manifest = FestivalLoadingCache::Read();
  const auto* entry =
      manifest ? FestivalLoadingCache::Select(*manifest, core::DateTime::UtcNow().Ticks()) : nullptr;
  const auto png = entry ? FestivalLoadingCache::ReadImage(*entry) : std::nullopt;
  if (!png) return;
  Festival->sprite =
      engine::Sprite::Create(engine::Texture::Create(*engine::Picture::Decode(entry->skin, *png)));
  Festival.SetActive(true);
  FitFestival();
}

// It covers the screen in its own proportions, also once that has another size.
void UILoading::FitFestival() {
  // Without a festival picture there is no size to divide by.
  if (!Festival->sprite || !Festival->GetNode().IsActive()) return;
  const engine::Vec2 picture = Festival->sprite->PixelSize(),
                     screen = engine::RectTransform::Of(GetNode())->Size();
  // The larger ratio wins, so no edge stays bare: a picture of 1000 by 1000 on a screen of 1080 by
  // 1920 is scaled by 1.92 and reaches over the sides.
  Festival->Rectangle().SetSize(picture * std::max(screen.x / picture.x, screen.y / picture.y));
}

void UILoading::Restart(bool isDownloading) {
  m_isDownloading = isDownloading;
  // Download and estimate measure different things on one bar, so each change between them begins
  // at zero.
  m_display = m_target = m_elapsed = 0;
  loadingText.SetActive(!isDownloading);
  progress.SetActive(!isDownloading);
  downloadText.SetActive(isDownloading);
}

float UILoading::Estimate(float seconds) {
  m_elapsed += seconds;
  const float share = engine::Clamp01(m_elapsed / m_expectSecond);
  // Slow at both ends and never backwards: half the expected time gives 0.99 * 0.25 * 2 = 0.495,
  // and from the full time on it stays at 0.99.
  return m_target = std::max(m_target, kAlmostThere * share * share * (3 - 2 * share));
}

void UILoading::TakeWords() {
  const int read = MultipleLanguageManager::Instance().TextsRead();
  // The exchange remembers the new count, so the texts are set again only after another reading.
  if (std::exchange(m_textsRead, read) == read) return;
  for (auto* text : GetNode().AllInChildren<ui::SimpleTextMeshPro>(true)) {
    if (text->DictionaryTableID > 0) text->SetString(text->DictionaryTableID);
  }
}

void UILoading::OnFrame() {
  TakeWords();
  FitFestival();
  const float seconds = std::min(engine::Time::RealDelta(), kLongestFrame);
  const float fetched = assets::AssetManager::Supply().FirstPackageProgress();
  // Both 0 and 1 mean that no download is under way.
  const bool isDownloading = fetched > 0 && fetched < 1;
  if (isDownloading != m_isDownloading) Restart(isDownloading);
  if (isDownloading) {
    m_display = MoveTowards(m_display, fetched, kDownloadSpeed * seconds);
  } else if (m_isStarted) {
    // From 0.6 the rest takes about 0.27 seconds.
    m_display = MoveTowards(m_display, 1, kFillSpeed * seconds);
  } else {
    m_display = MoveTowards(m_display, Estimate(seconds), kChaseSpeed * seconds);
  }
  progressBar->SetValue(m_display, false);
  // 100 is kept for a full bar; 0.996 still shows 99.
  const int percent = IsFull() ? 100 : std::clamp(int(m_display * 100), 0, 99);
  progress->SetString(std::to_string(percent) + "%");
}

}  // namespace app
