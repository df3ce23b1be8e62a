// How an event's page was opened, and what is begun or bought on it, is reported once, by the right word: whether the page
// has come by itself, or by its icon or its banner.
#include <algorithm>
#include <map>

#include "activities/Activities.h"
#include "activities/teamevents/TeamEvent.h"
#include "activities/TimeActivityControllerManager.h"
#include "analytics/ReportListener.h"
#include "app/AppFacade.h"
#include "engine/ui/Canvas.h"
#include "home/banners/ActBannerManager.h"
#include "home/icons/HomeIcon.h"
#include "home/icons/HomePageIconManager.h"
#include "home/icons/RegisteredIcons.h"
#include "home/UICtrlTab.h"
#include "player/User.h"
#include "social/teams/TeamEvents.h"
#include "support/AllPages.h"
#include "support/Content.h"
#include "support/LandVisitor.h"
#include "support/OverHome.h"
#include "support/TeamEvents.h"
#include "support/Topics.h"
#include "support/Windows.h"
#include "trial/TrialStore.h"
#include "ui/core/GUIManager.h"
#include "ui/core/UIViewBase.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/BetweenLevels.h"

namespace {

using activities::ActivityManagerBase;
using activities::ActivityState;
using home::ActBannerType;
using player::User;
using tests::Windows;

// An empty text means that no report is expected at that step. For begun it also means that no
// button is tapped and the way back is not tried.
struct Way {
  const char *shown = "", *begun = "";  // as the page opens; by its main button
  const char* meanwhile = "";           // as he comes back to what he has begun
};
// The banner part of the test is left out where banner is None, so onBanner matters only together
// with a banner.
struct Case {
  std::string_view event;
  const char* byItself;
  Way byIcon;
  ActBannerType banner{};
  Way onBanner = {};  // begun: on the banner itself
};

// Each text is all that is told at one step, joined by spaces, with the value of a parameter that
// ends in "_from" in brackets. So a report that comes twice, or one too many, fails as much as a
// wrong word does.
constexpr Case kCases[] = {
    {"propeller_chase",
     "PropellerChase_Entry_Show(guide)",
     {"PropellerChase_Entry_Show(icon)", "PropellerChase_Start"},
     ActBannerType::PropellerChase,
     {"PropellerChase_Entry_Show(banner_click)", "PropellerChase_Start"}},
    {"tennisduel",
     "Tennis_Open_Show(Guide)",
     {"Tennis_Open_Show(IconClick)", "Tennis_Start(IconClick)", "Tennis_Show(IconClick)"},
     ActBannerType::TennisDuel,
     {"Tennis_Open_Show(BannerClick)", "Tennis_Start(BannerClick)"}},
    {"oneshot", "OneShot_Open_Show(guide)", {"OneShot_Open_Show(icon)"}},
    {"waterrace",
     "WaterRace_OpenPageShow(0)",
     {"WaterRace_OpenPageShow(0)", "WaterRace_Start(icon)", "WaterRace_IconClick"},
     ActBannerType::WaterRace,
     {"WaterRace_OpenPageShow(0)", "WaterRace_Start(game_start)"}},
    {"racevoyage",
     "RaceVoyage_OpenPageShow(guide)",
     {"RaceVoyage_Icon_Click RaceVoyage_OpenPageShow(icon)", "RaceVoyage_Start(icon)",
      "RaceVoyage_Icon_Click"},
     ActBannerType::RaceVoyage,
     {"RaceVoyage_OpenPageShow(banner_click)", "RaceVoyage_Start(game_start)"}},
    {"GemDash",
     "GemDash_Show(popup)",
     {"GemDash_Show(icon)", "GemDash_Start_Click", "GemDash_Show(icon)"},
     ActBannerType::GemDash,
     {"GemDash_Show(bottom_banner)", "GemDash_Start_Click"}},
    {"abyssalGemQuest",
     "AbyssalGemQuest_Open_Show(Guide)",
     {"AbyssalGemQuest_Open_Show(Icon)", "AbyssalGemQuest_Open_StartClick(Icon)"}},
    {"brave_rush",
     "BraveRush_Start_Show(popup)",
     {"BraveRush_Start_Show(icon)", "BraveRush_Start BraveRush_Stage_Show(icon)",
      "BraveRush_Stage_Show(icon)"}},
    {"champions_clash",
     "SorvaneShowdown_Start SorvaneShowdown_Entry_Show(guide)",
     {"SorvaneShowdown_Entry_Show(icon)", ""}},
    {"bingoactivity", "Bingo_Page_Show(guide)", {"Bingo_Page_Show(icon)"}},
    {"temple_digging", "templedigging_show(guide)", {"templedigging_show(pop)"}},
    {"mission_control_activity", "missionsystem_show(guide)", {"missionsystem_show(pop)"}},
    {"mission_pursuit_activity", "missionsystem_show(guide)", {"missionsystem_show(pop)"}},
    {"merge_rush_activity", "MergeRush_Show(pop)", {"MergeRush_Show(icon)"}},
    {"merge_3_activity", "MergeFarm_Show(pop)", {"MergeFarm_Show(icon)"}},
    {"merge4_activity", "ZudedEde_Show(pop)", {"ZudedEde_Show(icon)"}},
    {"merge_5_activity", "MergeFun_Show(pop)", {"MergeFun_Show(icon)"}},
    {"knock_ball_activity", "VozeRavo_Show(guide)", {"VozeRavo_Show(icon)"}},
    {"pirateTreasure", "PirateTreasure_Page_Show(guide)", {"PirateTreasure_Page_Show(guide)"}},
    {"savingpot", "PiggyBankPage_Show(guide)", {"PiggyBankPage_Show(icon)"}},
    {"doublegiftbags", "Cycle_Pack_Show(iconguide)", {"Cycle_Pack_Icon_Click Cycle_Pack_Show(icon)"}},
    {"everlasting_treasure", "EverlastingTreasure_Page_Show(guide)", {"EverlastingTreasure_Page_Show(icon)"}},
    {"coinbonanza", "CoinBonanza_Show(guide)", {"CoinBonanza_Show(iconClick)"}},
    {"new_chain_gift", "NewChainGift_Page_Show(pop)", {"NewChainGift_Page_Show(icon)"}},
    {"four_day_gift", "FourDaysGift_Page_Show(pop)", {"FourDaysGift_Page_Show(icon)"}},
    {"week_package", "", {"week_package_show(icon)"}},
    {"season",
     "Season_Open",
     {"Season_Open", "Season_Guide_Show Season_GoldenCard_Show(interface_activate)", "Season_Open"}},
    {"DragonNest", "SkyIsland_Main_Show(popup)", {"SkyIsland_Main_Show(icon)"}},
};

// How a purchase there is reported; "": nothing is sold on it then.
struct Sale {
  // The defaults suit an event that sells on both ways. ExpectPurchase is given a pointer to one
  // of these two members and so chooses the way.
  const char *onPageByItself = "show_click", *onPageByIcon = "icon_click";
};
// An event that isn't listed here is not asked to sell anything. An empty word skips one way only,
// as for the season, which sells on the page that its icon opens.
const std::map<std::string_view, Sale> kSales{
    {"savingpot", {}},
    {"doublegiftbags", {}},
    {"everlasting_treasure", {}},
    {"coinbonanza", {}},
    {"four_day_gift", {}},
    {"week_package", {.onPageByItself = ""}},
    {"season", {.onPageByItself = ""}},
};

// "Tennis_Start(IconClick)": with the word that tells the way there. Only those of the event: others open and end meanwhile.
struct Reports : analytics::ReportListener {
  // The expected texts are simply strung together. They serve as a list of the prefixes that
  // belong to the event, not as a list of allowed reports.
  explicit Reports(std::initializer_list<const char*> expected) {
    for (const char* text : expected) m_known += text;
  }
  void OnReport(std::string_view name, const analytics::Parameters& parameters) override {
    // The part up to the first underscore decides: "Tennis_Start" is looked up as "Tennis_". An
    // unexpected report with a known prefix is therefore kept, and makes the comparison fail.
    const bool isOfEvent = m_known.find(name.substr(0, name.find('_') + 1)) != std::string::npos;
    // "inish" without its first letter takes in both spellings, Finish and finish.
    if (!isOfEvent || name.ends_with("inish") || name.ends_with("Close") || name.ends_with("_VX")) return;
    m_told += (m_told.empty() ? "" : " ") + std::string(name);
    for (const auto& [key, value] : parameters)
      if (key.ends_with("_from")) m_told += "(" + value + ")";
  }
  // "how(" fits both "_Show(" and "_show(", but only with a way in brackets, so a mere "_Show" is
  // not yet the page. "_Open" at the end is for the season, whose report has no such word.
  bool HavePage() const { return m_told.find("how(") != std::string::npos || m_told.ends_with("_Open"); }
  bool AreNone() const { return m_told.empty(); }
  // Hands over the text and leaves it empty, so each expectation sees only what was told since the
  // last call.
  std::string Take() { return std::exchange(m_told, {}); }

 private:
  std::string m_known, m_told;
};

// From the start of the game on no event's page comes by itself but that of the one that is looked at.
struct OneEventAtATime {
  // A reference to the one static name, so whatever is assigned to event takes effect in the
  // manager at once. "none yet" is no event's name and holds all pages back; the destructor clears
  // it, so that later tests aren't limited.
  std::string& event = activities::TimeActivityControllerManager::OnlyPagesOf;
  OneEventAtATime() { event = "none yet"; }
  ~OneEventAtATime() { event.clear(); }
};

// The name must be in the list, as the result of the search is used without a check. A new case
// has to be spelled exactly as ActivityName is.
ActivityManagerBase& EventOf(std::string_view name) {
  const auto& all = activities::ActivityList::All().Everything();
  return **std::ranges::find(all, name, [](auto* each) { return std::string_view(each->Def.ActivityName); });
}

// Each purchase is declined, so it ends in a report of its failure and pays out nothing that would
// open more windows. The store is a member and lives until the destructor has taken it out of use.
struct StoreThatRefuses {
  shop::TrialStore store{"declined"};
  StoreThatRefuses() { shop::PhoneStore::SetCurrent(&store); }
  ~StoreThatRefuses() { shop::PhoneStore::SetCurrent(nullptr); }
};

// Bases are built from left to right: the limit on pages and the refusing store are in place
// before AllPages is built, and they go only after it is gone.
struct EventReportsTest : OneEventAtATime, StoreThatRefuses, tests::AllPages {
  // Somebody who has just come far enough for it, at home a moment before it opens.
  ActivityManagerBase& Open(std::string_view name) {
    ActivityManagerBase& opened = EventOf(name);
    // Set before the player is reset and the clock is moved, so that from here on only this event
    // may bring its page by itself.
    event = name;
    User& user = User::Instance();
    user.ResetLocalUserDatas();
    user.FixAppTime(core::DateTime(2026, 3, 10, 12, 0, 0, core::DateTimeKind::Utc));
    Windows::Wait(1);
    user.MaxLevel = opened.OpenLevel();
    ui::AutoPopUIManager::Instance().BeginVisit();
    // An event that is not open yet says how long it will take. One second more puts the clock
    // past the opening and not right on it.
    if (const double seconds = opened.GetSecondsToNextOpen(); seconds > 0)
      user.FixAppTime(user.AppTime.Get().AddSeconds(seconds + 1));
    EXPECT_TRUE(Comes([&] { return opened.State() == ActivityState::ON; }));
    user.SavingPotCoinCount = 5000;  // else that isn't sold yet
    return opened;
  }
  // Whatever else home says goes.
  static void WaitFor(const Reports& reports) {
    // The first turn looks at what is there already. Only the later ones close everything and
    // begin a new visit, so a page that has just come isn't thrown away. After four turns the
    // caller has to cope without it.
    for (int turn = 0; turn < 4 && !reports.HavePage(); ++turn) {
      if (turn > 0) Leave();
      SeePage(reports);
    }
  }
  // Its pictures come in real time.
  static void SeePage(const Reports& reports) {
    constexpr int kPatience = 300;  // steps
    // Stops at the report or after 300 steps, so a page that doesn't come can't hang the test. The
    // second after it lets a repeated report arrive, which would then fail.
    engine::Loop::RunUntil([&] { return reports.HavePage(); }, kPatience);
    Windows::Wait(1);
  }
  // Closing the windows is not enough: a level has to be over and a new visit begun before pages
  // come by themselves again.
  static void Leave() {
    tests::LeaveAllWindows();
    ui::BetweenLevels::OnLevelOver();
    ui::AutoPopUIManager::Instance().BeginVisit();
  }
  // Also one for which there is no room at home.
  static void TapIcon(const ActivityManagerBase& event) {
    const home::HomepageIconInfo* info = home::HomePageIconManager::Instance().InfoOf(event.Def.IconType);
    ASSERT_TRUE(info);
    // The icon is made just for this tap and removed right after it, so it doesn't matter whether
    // home would have shown it.
    home::HomeIcon* icon = info->Open(&home::UICtrlTab::UICtrl()->View()->GetNode(), *info);
    ASSERT_TRUE(icon);
    icon->OnClickBtn();
    icon->DestroyImmediately();
  }
  static void Tap(std::initializer_list<const char*> names) {
    // The guide is named twice because another one may come up once the instruction is gone. A
    // lesson left open would catch the tap that is meant for the page below.
    for (const char* over : {"UICtrlCommonGuide", "UICtrlBraveRushInstruction", "UICtrlCommonGuide"}) {
      if (auto* lesson = ui::GUIManager::Instance().GetUI(over)) lesson->DestroyImmediately();
      Windows::Wait(2);
    }
    // The first name that is shown wins, so their order is a choice. If none is shown nothing is
    // tapped, but the four seconds pass all the same, and callers can simply try again.
    const auto shown = std::ranges::find_if(names, &Windows::IsShown);
    if (shown != names.end()) Windows::TapAt(engine::Canvas::MiddleOnScreen(*Windows::Find(*shown)));
    Windows::Wait(4);
  }
  // What comes for nothing before the first price is taken.
  static std::string Buy() {
    // A listener of its own, for the shop's reports alone. Up to eight taps take the free gifts
    // first and stop at the first report, so one purchase is made and not several.
    Reports reports{"Shop_"};
    for (int taps = 0; taps < 8 && reports.AreNone(); ++taps)
      Tap({"PurchaseBtn", "BuyBtn", "PriceBtn_obj", "BtnGet", "OpenGoldenTicket_btn"});
    return reports.Take();
  }
  static void ExpectPurchase(std::string_view event, const char* Sale::*way) {
    const auto sale = kSales.find(event);
    if (sale == kSales.end() || !*(sale->second.*way)) return;
    // For the bags that came by themselves this gives "Shop_Click_Goods(show_click)
    // Shop_Purchase_Fail(show_click)": the click and the failure must name the same way.
    const std::string from = "(" + std::string(sale->second.*way) + ")";
    EXPECT_EQ(Buy(), "Shop_Click_Goods" + from + " Shop_Purchase_Fail" + from)
        << ui::GUIManager::Instance().GetTopUIName() << " is on top";
  }
};

TEST_F(EventReportsTest, TellOnceHowEachPageWasOpenedAndWhatWasBegunThere) {
  // A copy, since the table itself is cut down to a single banner in the loop and filled again
  // from here at the end.
  const std::vector<home::BuffBannerTableData> banners = config::GameTable::BuffBannerTableAsset.Rows();
  for (const Case& of : kCases) {
    SCOPED_TRACE(of.event);
    GoHome();
    // Not all texts of the case are needed, as the prefixes are enough: the reports on coming back
    // and on the banner's own button begin like these.
    Reports reports{of.byItself, of.byIcon.shown, of.byIcon.begun, of.onBanner.shown};
    ActivityManagerBase& opened = Open(of.event);
    WaitFor(reports);
    if (!reports.HavePage()) opened.OpenPage();  // it would come after a win
    WaitFor(reports);
    EXPECT_EQ(reports.Take(), of.byItself);
    ExpectPurchase(of.event, &Sale::onPageByItself);

    Leave();
    // Drops what closing the page has told, so that the next expectation begins with the tap.
    reports.Take();
    TapIcon(opened);
    WaitFor(reports);
    EXPECT_EQ(reports.Take(), of.byIcon.shown);
    for (int taps = 0; taps < 3 && *of.byIcon.begun && reports.AreNone(); ++taps)
      Tap({"PlayBtn", "playBtn", "Continue_btn", "Start_btn", "OpenGoldenTicket_btn"});
    EXPECT_EQ(reports.Take(), of.byIcon.begun);
    ExpectPurchase(of.event, &Sale::onPageByIcon);
    // Only what was begun can be come back to. The icon then leads elsewhere: for tennis
    // "Tennis_Show(IconClick)" instead of "Tennis_Open_Show(IconClick)", and for the propeller
    // chase nothing is told.
    if (*of.byIcon.begun) {
      Leave();
      reports.Take();
      TapIcon(opened);
      Windows::Wait(4);
      EXPECT_EQ(reports.Take(), of.byIcon.meanwhile);
    }
    if (of.banner == ActBannerType::None) continue;

    // With this one row in the table no other banner can take its place, and the taps below are
    // sure to meet the right one.
    home::BuffBannerTable alone;
    alone.Add(*std::ranges::find(banners, int(of.banner), &home::BuffBannerTableData::ID));
    config::GameTable::BuffBannerTableAsset = std::move(alone);
    Leave();
    // Opened anew, which resets the player: by the icon it was begun already, and a banner for
    // something begun would tell another story.
    Open(of.event);
    WaitFor(reports);
    // The body of the banner comes first, as it only opens the page. Its start button begins the
    // event, after which the first tap could not be tried any more.
    for (const bool begins : {false, true}) {
      Leave();
      reports.Take();
      // The banner is on the window that has NormalBtn. The button at home may need several taps,
      // and none is made once that window is there.
      for (int taps = 0; taps < 3 && !Windows::IsShown("NormalBtn"); ++taps) Tap({"gameLevel_Button"});
      begins ? Tap({"StartBtn", "Start_btn"}) : Tap({"BgBtn", "BannerBgBtn"});
      EXPECT_EQ(reports.Take(), begins ? of.onBanner.begun : of.onBanner.shown);
    }
  }
  // The table is shared with other tests. Leaving the test before these lines would leave them
  // with a single banner.
  config::GameTable::BuffBannerTableAsset = {};
  for (const auto& row : banners) config::GameTable::BuffBannerTableAsset.Add(row);
}

// ---------------------------------------------------------------- the land, which is no page

struct FirstLand {
  std::function<void()>& onStart = app::AppFacade::Instance().BeforePlayerIsRead;
  FirstLand() { onStart = &tests::UseFirstLand; }
  ~FirstLand() { onStart = nullptr; }
};
// FirstLand stands first among the bases, so its hook is set before the game of EventReportsTest
// starts and reads the player.
struct LandReportsTest : FirstLand, EventReportsTest {};

TEST_F(LandReportsTest, TellWhetherHeWasLedThere) {
  Reports reports{"FogExploration_"};
  ActivityManagerBase& land = Open("FogExploration");
  // First he is led there by the start window and its button, then he taps the icon. The window's
  // own report has no way in brackets, so HavePage goes on waiting until the land itself is shown.
  for (const bool isLed : {true, false}) {
    GoHome();
    reports.Take();
    if (isLed) {
      ui::GUIManager::Instance().OpenUI("UICtrlFogExplorationStart");
      Tap({"JumpToMapBtn_btn"});
    } else {
      TapIcon(land);
    }
    EXPECT_TRUE(Comes([&] { return reports.HavePage(); })) << ui::GUIManager::Instance().GetTopUIName();
    EXPECT_EQ(reports.Take(), isLed ? "FogExploration_StartPopup_Show FogExploration_Show(guide)"
                                    : "FogExploration_Show(icon)");
  }
}

// ---------------------------------------------------------------- events of teams, which need a server

struct TeamCase {
  // Days 0, 3 and 10 are a Monday, the Thursday after it and the Thursday of the next week. The
  // cases share one server and one player, so they are in the order of time.
  int day;  // from a Monday on
  std::string_view event;
  const char *first, *byIcon, *overChat;
};
constexpr TeamCase kTeamCases[] = {
    {0, "team_goal", "TeamTreasure_Open_Show(Guide)", "TeamTreasure_IconClick TeamTreasure_Being_Show(icon)",
     "TeamTreasure_Being_Show(popup_team)"},
    {3, "TouchdownBattle_New", "TeamBattleNew_Open_Show(Guide)",
     "TeamBattle_IconClick TeamBattleNew_TapButton_Click TeamBattleNew_TeamRank_Show(icon)",
     "TeamBattleNew_TapButton_Click TeamBattleNew_TeamRank_Show(popup_team)"},
    {10, "Jackpot", "JackpotBrawl_Open_Show(popup) JackpotBrawl_PersonalRank_Show",
     "JackpotBrawl_Open_Show(Icon) JackpotBrawl_PersonalRank_Show",
     "JackpotBrawl_Open_Show(popup_team) JackpotBrawl_PersonalRank_Show"},
};

// The topics are a member and so are set before the constructor's body calls Begin; kMonday,
// though declared last, is ready by then too. The server also has to be told about people before
// Begin.
struct TeamEventReportsTest : OneEventAtATime, tests::TeamEvents {
  tests::Topics topics{tests::ReadContent("settings/RemoteTopics.json")};

  TeamEventReportsTest()
      : TeamEvents(
            {"TeamGVERewardTable", "TeamGVGRewardTable", "JackpotPoolStageTable", "JackpotRewardTable"}) {
    server.Tell(engine::Json::Object{{"people", true}});
    Begin(kMonday);
  }
  static engine::Node* Page() { return ui::GUIManager::Instance().CanvasOf(ui::ENGUILayer::Middle); }
  static void TapIcon(const ActivityManagerBase& event) {
    // Looks for the event by the type of its icon, so it needs no room at home either. An event
    // without a registered icon would tap nothing, and the wait for its page would fail.
    for (const home::RegisteredIcon& icon : home::RegisteredIcons()) {
      if (icon.manager->IconType() != event.Def.IconType) continue;
      home::HomeIcon* shown = icon.open(Page(), {.Type = event.Def.IconType});
      shown->OnClickBtn();
      shown->DestroyImmediately();
    }
  }
  // Opens the banner that the team events offer at this moment and presses its first button
  // directly. It names no event, so the right one must be running.
  static void TapOverChat() {
    ui::IUICtrlBase* banner = social::TeamEvents::All().OpenBanner()->Open(Page());
    banner->View()->GetNode().GetInChildren<ui::GUIButton>()->Click();
    banner->DestroyImmediately();
  }
  static constexpr int kDay = 86400;
  const core::DateTime kMonday{2026, 3, 9, 1};
};

TEST_F(TeamEventReportsTest, TellTheSameOfThoseOfTeams) {
  for (const TeamCase& of : kTeamCases) {
    SCOPED_TRACE(of.event);
    // Both texts are needed for the prefixes: the touchdown battle tells "TeamBattleNew_" as it
    // opens, but its icon tells "TeamBattle_IconClick".
    Reports reports{of.first, of.byIcon};
    event = of.event;
    server.SetTime(kMonday.AddSeconds(of.day * kDay));
    ActivityManagerBase& team = EventOf(of.event);
    // The condition also acts: as long as the event isn't on, it closes whatever windows are left
    // from the last one. It is met only when the player has joined, not as soon as the event is
    // on.
    ASSERT_TRUE(Comes([&] {
      if (team.State() != ActivityState::ON) tests::LeaveAllWindows();  // the last one's end
      return dynamic_cast<activities::TeamEventHost&>(team).IsJoined();
    })) << ui::GUIManager::Instance().GetTopUIName();
    // Into a level and back home makes a new visit, at which the event's page may come by itself.
    GoTo(app::ENState::enGamePlay);
    GoTo(app::ENState::enMain);
    EXPECT_TRUE(Comes([&] { return Windows::IsShown("ContinueBtn"); }))
        << ui::GUIManager::Instance().GetTopUIName();
    Wait(1);
    // A ContinueBtn can also belong to a window that tells nothing of this event. It is then
    // tapped away, and the page behind it gets two seconds to report.
    if (reports.AreNone()) Click("ContinueBtn"), Wait(2);
    EXPECT_EQ(reports.Take(), of.first);
    // The same page is opened twice, and only the word for the way may differ: "icon" from home,
    // "popup_team" from the banner over the chat.
    for (const bool isByIcon : {true, false}) {
      tests::LeaveAllWindows();
      reports.Take();
      isByIcon ? TapIcon(team) : TapOverChat();
      EXPECT_TRUE(Comes([&] { return reports.HavePage(); }));
      Wait(1);
      EXPECT_EQ(reports.Take(), isByIcon ? of.byIcon : of.overChat);
    }
  }
}

}  // namespace
