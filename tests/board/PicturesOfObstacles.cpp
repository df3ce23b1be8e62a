/*
 * Runs whole levels for someone to look at and asserts nothing: the results are a picture file and
 * printed lines. The first test draws a level at chosen steps and joins the shots into one sheet,
 * steered by environment variables. The second lets the machine player play a range of levels over
 * many seeds and prints how often it wins. The third follows a few obstacles through three moves
 * and prints their state when it changes. All three drive the same game harness, which moves on
 * only when it is stepped or told to rest.
 */
#include <fstream>
#include "board/FSM.h"
#include "board/Register.h"
#include "engine/Engine.h"
#include "config/ContentSource.h"
#include "config/TableFormat.h"
#include "config/tables/IconTable.h"
#include "engine/base/Format.h"
#include "engine/draw/Camera.h"
#include "support/Obstacles.h"
#include "support/Pictures.h"
using namespace board;
// Without PACK the test returns at once and passes. LEVEL has no fallback, so it must name a
// readable file whenever PACK is set.
TEST(View2, Shows) {
  if (!getenv("PACK")) return;
  engine::Engine::Connect();
  engine::Content::Mount(std::string(getenv("PACK")));
  tests::OffscreenPage page(getenv("BIG") ? 720 : 432, getenv("BIG") ? 1280 : 768);
  config::TableList icons;
  icons.Add("IconTable", config::GameTable::IconTableAsset);
  for (auto& t : icons.Main()) t.load(t.table, config::EncodeContent("tables/IconTable.json", tests::ReadContent("tables/IconTable.json")).bytes);
  std::string source = *engine::Files::Read(getenv("LEVEL"));
  tests::BoardGame game(source, 7);
  engine::Engine::Connect();
  board::RegisterComponents();
  auto* scene = engine::Node::Create("Level");
  auto* cameraNode = engine::Node::Create("Camera"); cameraNode->SetLocalPosition({0, 0, -10});
  auto* camera = cameraNode->Add<engine::Camera>(); camera->background = engine::Color::Hex(0x7CC8F0);
  game.Level().ShowIn(scene, camera);
  game.Level().AgainGame();
  game.Rest();
  std::vector<engine::Picture> shots;
  // Unless BIG is set, a shot keeps only a band of the page: of 768 rows it starts at 768 / 5 =
  // 153 and is 512 high.
  auto shot = [&] { auto p = engine::Drawing::Capture(); int h = p.Height(), w = p.Width(); shots.push_back(getenv("BIG") ? p : p.Part(0, h / 5, w, h * 2 / 3)); };
  game.Step(); shot();
  std::istringstream hits(getenv("HITS") ? getenv("HITS") : "");
  int every = getenv("EVERY") ? atoi(getenv("EVERY")) : 5, count = getenv("COUNT") ? atoi(getenv("COUNT")) : 4;
  // SWIPE holds row, column and the number of a Direction. The drag begins before the hits below,
  // with no step between them, so both play out together.
  if (getenv("SWIPE")) { std::istringstream sw(getenv("SWIPE")); int r, c, d; sw >> r >> c >> d; game.Level().OnBeginDrag(r, c, Direction(d)); }
  for (int r, c; hits >> r >> c;) tests::Hit(game.At(r, c));
  if (getenv("SKIP")) game.Step(atoi(getenv("SKIP")));
  // By default this takes 4 shots 5 steps apart. With the one before the hits and the one after
  // the rest, the sheet gets 6.
  for (int i = 0; i < count; ++i) { game.Step(every); shot(); }
  game.Rest(); game.Step(60); shot();
  int cols = getenv("COLS") ? atoi(getenv("COLS")) : 4, w = shots[0].Width(), h = shots[0].Height();
  // The number of rows is rounded up: 6 shots in 4 columns give (6 + 3) / 4 = 2. Fewer shots than
  // columns make the sheet narrower.
  engine::Picture sheet(std::min<int>(cols, shots.size()) * w, (int(shots.size()) + cols - 1) / cols * h);
  for (size_t i = 0; i < shots.size(); ++i)
    for (int y = 0; y < h; ++y) for (int x = 0; x < w; ++x) sheet.At(int(i) % cols * w + x, int(i) / cols * h + y) = shots[i].At(x, y);
  std::ofstream("/tmp/obs/sheet.png", std::ios::binary) << sheet.ToPng();
}

#include "level/MachinePlayer.h"
TEST(Wins2, Rate) {
  for (int number = atoi(getenv("FROM") ? getenv("FROM") : "36"); number <= 40; ++number) {
    int won = 0, seeds = getenv("N") ? atoi(getenv("N")) : 20, left = 0; std::string targets;
    for (int seed = 1; seed <= seeds; ++seed) {
      tests::BoardGame game(tests::ReadLevel(number), seed);
      auto& level = game.Level();
      while (level.IsReady()) {
        const std::string before = game.Picture();
        auto move = level::MachinePlayer::Choose(level);
        // Leaving the loop here still reaches the tally below, where a level that is not in state
        // Win is printed as lost.
        if (!move.Orign) { printf("no move\n%s", before.c_str()); break; }
        int limit = level.CurrentLevelLimit();
        level::MachinePlayer::Play(level, move);
        bool rests = game.Rest();
        // Read only while the level goes on, so a win prints the limit as it stood before the
        // winning move.
        if (level.State == CurLevelState::None) left = level.CurrentLevelLimit(), targets = game.Map().GetTargetDataStr();
        // The jump skips both the tally and the seed's own line, yet the seed still counts in the
        // total printed for the level.
        if (!rests || !game.Faults().empty()) { printf("level %d seed %d rests %d (%d,%d)->%d limit %d\n%s--\n%s%s", number, seed, rests, move.Orign->Row(), move.Orign->Col(), int(move.TargetDirection), limit, before.c_str(), game.Picture().c_str(), game.Faults().c_str()); goto next; }
      }
      won += level.State == CurLevelState::Win;
      printf("%d:%s%s ", seed, level.State == CurLevelState::Win ? "won " : "lost ", level.State == CurLevelState::Win ? std::to_string(left).c_str() : targets.c_str());
      next:;
    }
    printf("\nlevel %d: %d of %d\n", number, won, seeds);
  }
}
TEST(Watch2, Safe) {
  tests::BoardGame game(tests::ReadLevel(39), 3);
  auto& level = game.Level();
  for (int m = 0; m < 3; ++m) {
    auto move = level::MachinePlayer::Choose(level);
    level::MachinePlayer::Play(level, move);
    std::string last;
    // The first five steps run whatever the state, so a move that has not got going yet is not
    // taken for finished. 900 steps bound a move that never settles.
    for (int i = 0; i < 900 && (i < 5 || !level.IsReady() || !FSM::Instance().IsFinished()); ++i) {
      game.Step();
      std::string now;
      for (auto [r, c] : {std::pair(4, 1), {4, 6}}) { auto* b = game.At(r, c).MiddleBlocker(); now += b ? engine::Format("{}/{} ", b->Id(), b->Entity().CurHP) : "- "; }
      // A blocker may be reachable from several cells; comparing with its own cell lists it once.
      for (auto& t : game.Map().TiledArray()) if (t->CanMoveBlocker && t->CanMoveBlocker->Id() == 386 && t->CanMoveBlocker->SelfTiled == t.get()) now += engine::Format("box{}:{} ", t->Guid(), t->CanMoveBlocker->CurHP);
      if (now != last) printf("move %d step %d: %s\n", m, i, now.c_str());
      last = now;
    }
  }
}
