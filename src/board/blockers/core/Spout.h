#pragma once
// What makes an obstacle a spawner: it throws things onto other cells, and each becomes a block where it
// lands. It is a second base beside that of the obstacle itself, whether that has one cell (SpoutBaseBlocker)
// or several.
//
//   PopOnto(targets)     from the obstacle's own hit: the cells are reserved, and the board can't rest until
//                        all landed
//   FSM::AddSecondStageBlockers(this)
//                        or once the board has settled: the move then chooses the cells, and pops
//
//   Pop → Pop_Time → it throws → each lands: OnPopSucCallBack → the last: OnPopLanded → EndPop
//       → PopEnd_Time → OnPopSuccessEnd
//       → no cells → OnPopFailEnd → PopFail_Time → OnPopFailCallBack → EndPop
//
// What flies belongs to nobody: it lands, and the board waits for it, though its spawner may be gone by then.
#include <memory>
#include <string_view>

#include "board/blockers/core/BlockerRef.h"
#include "board/falling/FallingHold.h"
#include "board/falling/ISpoutBlocker.h"
#include "board/flights/CollectData.h"

namespace board {

class Spout : public ISpoutBlocker {
 public:
  // Seconds and units of the board.
  struct Style {
    float Pop_Time = 0.5f, PopEnd_Time = 1, PopFail_Time = 1;
    float PopX_Offset = 0, PopY_Offset = 0.5f;  // from where it throws, seen from its cell
    float Orgin_Scale = 0.5f, Max_Scale = 1.35f, Final_Scale = 1;
    float Min_Fly_Time = 0.5f, Fly_Speed = 8, Fly_Acc = 8, Fly_Acc1 = 8;
    bool Use_Min_Fly_Time = false;  // however far it is
    float FlyHoverTime = 0;         // before it leaves
    std::string_view Fly_TrailPath = "Fx_tuowei";
    CollectCurveType CurveType = CollectCurveType::enPop;
    int IconId = 0;  // of what flies; 0: that of the block it becomes
    int NormalPopCount = 3;
    int ThrowSound = 0, LandSound = 0;
  };

  int SpoutId() const override;
  int NormalPopCount() const override { return GetStyle().NormalPopCount; }
  void Pop(std::function<void(bool needFalling)> done) override;

 protected:
  explicit Spout(Blocker& self) : m_self(self) {}
  void PopOnto(std::vector<Tiled*> targets, int childId = -1);  // -1: its row's; none: it fails
  void EndPop(bool successed);                                  // it may be triggered again
  void ResetPop();                                              // from the pool, as new

  // --- a kind's own ---
  virtual const Style& GetStyle() const = 0;
  virtual void OnPlayPopSuccessEffect() {}            // it begins to throw
  virtual engine::Vec3 StartOf(size_t number) const;  // in the world: where the first, the second... leaves
  virtual engine::Vec3 EndOf(const Tiled& to) const;  // where it lands
  virtual int IconFor(const Tiled& to, int childId) const;
  virtual engine::Node* FigureFor(const Tiled& /*to*/) { return nullptr; }  // flies in place of the icon
  // For that: the view of a blocker, playing this clip; null while the board isn't shown.
  static engine::Node* NewFigure(std::string_view prefabName, std::string_view clip);
  virtual float FlyTime(const Tiled& to) const;
  virtual void OnPopSucCallBack(Tiled& tiled, int childId);  // one has landed; the spawner may be gone
  virtual void OnPopLanded() { EndPop(true); }               // that was the last
  virtual void OnPopSuccessEnd() {}                          // PopEnd_Time after the start
  virtual void OnPopFailEnd();
  virtual void OnPopFailCallBack();
  void ReportNoRoom() const;
  void RemoveTargetTiledMarked(Tiled& tiled);  // the cell is free again

  // Where all of a kind give from one stock (IsSpent): takes so many of it, though fewer may be left; false
  // when it is empty. With the last one, all of the kind that stand on the board hear OnSpent. Kinds without
  // a stock give for ever.
  bool TakeFromStock(int count);
  virtual void OnSpent() {}

 private:
  struct Flight {
    BlockerRef spawner;  // in the life in which it threw
    std::vector<Tiled*> targets;
    BlockerRefs pieces;  // that lie there: some may still fall on
    int left = 0;        // still in the air
    int childId = -1;
    std::function<void(bool)> done;
    FallingHold hold;
  };
  void Throw(const std::shared_ptr<Flight>& flight);
  void Land(Flight& flight, size_t number);
  static void Finish(Flight& flight, bool successed);

  Blocker& m_self;
  int m_childId = -1;
  std::shared_ptr<Flight> m_flight;  // the running pop
};

}  // namespace board
