/*
 * Checks the state machines, the modules run by priority and the procedures, which are states of a
 * machine owned by a manager. The states and modules here write each callback into one shared log
 * text, and a test compares that text after each step to prove the order of calls. Take empties
 * the log, so a comparison covers only what happened since the last one. Failures are compared by
 * the message of the exception.
 */
#include <gtest/gtest.h>

#include "core/modules/Procedure.h"
#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Node.h"

namespace {

using namespace core;

std::string s_log;

struct Bear {};

template <int Number>
struct Phase : FsmState<Bear> {
  static void Write(const char* what) { s_log += what + std::to_string(Number) + " "; }
  void OnInit(Fsm<Bear>&) override { Write("init"); }
  void OnEnter(Fsm<Bear>&) override { Write("enter"); }
  void OnUpdate(Fsm<Bear>&, float, float) override { Write("update"); }
  void OnLeave(Fsm<Bear>&, bool isShutdown) override { Write(isShutdown ? "end" : "leave"); }
  void OnDestroy(Fsm<Bear>&) override { Write("destroy"); }
};
// Adds nothing but is a class of its own, to show that a state is found by its exact class and not
// by its base.
struct Other : Phase<3> {};

std::string Take() { return std::exchange(s_log, {}); }

struct ModulesTest : testing::Test {
  Bear bear;
  FsmManager machines;
  void SetUp() override { engine::Loop::Reset(), Take(); }
  // The machines end first and the loop last, so callbacks of the states still find the scene.
  void TearDown() override { machines.Shutdown(), ModuleImpSystem::Shutdown(), engine::Loop::Reset(); }

  // Gives the message of a FrameworkException, or "no failure" if none came. Other exceptions pass
  // through and fail the test.
  template <class Call>
  static std::string MessageOf(Call call) {
    try {
      call();
    } catch (const FrameworkException& e) {
      return e.what();
    }
    return "no failure";
  }
};

TEST_F(ModulesTest, AMachineRunsOneStateAtATime) {
  Fsm<Bear>& fsm = machines.CreateFsm("bear", bear, MakeStates<Bear, Phase<1>, Phase<2>>());
  EXPECT_EQ(Take(), "init1 init2 ");
  // All states are set up, but none is current before Start, so there is nothing to change from.
  EXPECT_EQ(MessageOf([&] { fsm.ChangeState<Phase<2>>(); }), "Current state is invalid.");
  fsm.Start<Phase<1>>();
  machines.Update(0.5f, 2);
  // The state's time adds up the first argument of Update, not the second.
  EXPECT_EQ(fsm.CurrentStateTime(), 0.5f);
  fsm.ChangeState<Phase<2>>();
  // Changing to the current state is a real change: it leaves, enters again and counts its time
  // from 0.
  fsm.ChangeState<Phase<2>>();
  EXPECT_EQ(fsm.CurrentStateTime(), 0);
  EXPECT_EQ(Take(), "enter1 update1 leave1 enter2 leave2 enter2 ");
  EXPECT_EQ(MessageOf([&] { fsm.Start<Phase<1>>(); }), "FSM is running, can not start again.");
  EXPECT_TRUE(MessageOf([&] { fsm.ChangeState<Phase<3>>(); }).starts_with("FSM '"));
  // The unknown state is noticed before the current one is left, so no callback ran.
  EXPECT_EQ(Take(), "");
  EXPECT_TRUE(machines.DestroyFsm<Bear>("bear"));
  // At the end the current state is left with isShutdown set, and then each state is destroyed in
  // the order given.
  EXPECT_EQ(Take(), "end2 destroy1 destroy2 ");
  EXPECT_FALSE(machines.DestroyFsm<Bear>("bear"));
}

TEST_F(ModulesTest, MachinesAreToldApartByOwnerAndNameAndStatesByClass) {
  Fsm<Bear>& fsm = machines.CreateFsm("", bear, MakeStates<Bear, Other>());
  machines.CreateFsm("second", bear, MakeStates<Bear, Phase<1>>());
  EXPECT_TRUE(fsm.HasState<Other>());
  EXPECT_FALSE(fsm.HasState<Phase<3>>());
  std::string name = fsm.FullName();
  // Same owner type and same empty name as the first machine, so this is refused.
  EXPECT_EQ(MessageOf([&] { machines.CreateFsm("", bear, MakeStates<Bear, Phase<1>>()); }),
            "Already exist FSM '" + name + "'.");
  EXPECT_NE(MessageOf([&] { machines.CreateFsm("x", bear, MakeStates<Bear, Phase<1>, Phase<1>>()); }),
            "no failure");
  // The machine with the doubled state class was refused as a whole and isn't counted.
  EXPECT_EQ(machines.Count(), 2);
  fsm.SetData("food", 3);
  EXPECT_EQ(fsm.GetData<int>("food"), 3);
  EXPECT_FALSE(fsm.HasData("Food"));
  EXPECT_TRUE(fsm.RemoveData("food"));
}

// Destroys its own machine from within its update and writes to the log afterwards. That works
// only if the state is kept alive until the call has returned; the destructor's entry shows when
// it really goes.
struct Last : FsmState<Bear> {
  FsmManager& machines;
  explicit Last(FsmManager& machines) : machines(machines) {}
  ~Last() override { s_log += "gone "; }
  void OnUpdate(Fsm<Bear>&, float, float) override {
    machines.DestroyFsm<Bear>();
    s_log += "still here ";
  }
};

TEST_F(ModulesTest, AStateMayEndItsOwnMachine) {
  // The list is moved into the machine, so the test holds no reference that would delay the
  // destructor.
  FsmStates<Bear> states{std::make_shared<Last>(machines)};
  machines.CreateFsm("", bear, std::move(states)).Start<Last>();
  machines.Update(1, 1);
  EXPECT_EQ(Take(), "still here gone ");
  EXPECT_EQ(machines.Count(), 0);
}

struct Service : ModuleImp {
  void Shutdown() override { s_log += "shutdown0 "; }
};
struct Urgent : ModuleImp {
  int Priority() const override { return 10; }
  void Update(float, float) override { s_log += "urgent "; }
  void Shutdown() override { s_log += "shutdown10 "; }
};

TEST_F(ModulesTest, ModulesEndInReverseOrderOfPriority) {
  ModuleImpSystem::GetModule<Service>();
  // Asking makes the module at first and gives the same one afterwards.
  EXPECT_EQ(&ModuleImpSystem::GetModule<Urgent>(), &ModuleImpSystem::GetModule<Urgent>());
  ModuleImpSystem::Update(0.1f, 0.1f);
  ModuleImpSystem::Shutdown();
  // Service keeps the default priority and ends before Urgent with its 10, so the module of higher
  // priority is there until last.
  EXPECT_EQ(Take(), "urgent shutdown0 shutdown10 ");
}

template <int Number>
struct Step : ProcedureBase {
  void OnEnter(Fsm<ProcedureManager>&) override { s_log += "enter" + std::to_string(Number) + " "; }
  void OnLeave(Fsm<ProcedureManager>&, bool) override { s_log += "leave" + std::to_string(Number) + " "; }
};

TEST_F(ModulesTest, ASceneListsItsProceduresByName) {
  ProcedureModule::RegisterProcedure<Step<1>>("One");
  ProcedureModule::RegisterProcedure<Step<2>>("Two");
  engine::LogCapture log;
  auto* module = engine::Node::Create("Procedures")->Add<ProcedureModule>();
  module->availableProcedureTypeNames = {"One", "Two"};
  module->entranceProcedureTypeName = "Two";
  EXPECT_EQ(ModuleSystem::GetModule("ProcedureModule"), module);
  // The entrance procedure starts with the loop steps, not when the component is added.
  EXPECT_THROW(module->Manager().CurrentProcedure(), FrameworkException);
  engine::Loop::RunSteps(3);
  EXPECT_EQ(Take(), "enter2 ");
  EXPECT_TRUE(module->RestartProcedure(MakeStates<ProcedureManager, Step<1>>()));
  // The restart takes effect at once, without a loop step, and swaps the old set of procedures for
  // the new one.
  EXPECT_EQ(Take(), "leave2 enter1 ");
  EXPECT_TRUE(log.Lines().empty());

  // A second module of the same class and an unknown procedure name are both logged and don't
  // throw.
  auto* faulty = engine::Node::Create("More")->Add<ProcedureModule>();
  faulty->availableProcedureTypeNames = {"Three"};
  engine::Loop::RunSteps(1);
  EXPECT_TRUE(log.Has("is already exist."));
  EXPECT_TRUE(log.Has("Can not find procedure type 'Three'."));
}

}  // namespace
