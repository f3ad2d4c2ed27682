/*
 * Operates alert dialogs with touches and the back key and checks which callback gets the answer
 * and whether the dialog is gone afterwards. The fixture registers the components, creates the
 * event objects and runs a GameLoop; Press and PressBackKey send their input through its frames,
 * and `_answer` collects the button numbers in `_answers`. Most tests use EngineAlertView
 * directly, while others go through ShowAsync or through the factory that AlertInstaller binds.
 */
#include "tests/framework/dependency/TestServices.h"

#include "framework/dependency/Service.h"
#include "framework/extensions/MissingReferenceException.h"
#include "framework/locale/Register.h"
#include "framework/ui/alerts/AlertInstaller.h"
#include "framework/ui/alerts/AlertViewExtensions.h"
#include "framework/ui/alerts/EngineAlertView.h"
#include "framework/ui/alerts/IosAlertView.h"
#include "framework/ui/alerts/Register.h"

#include "engine/animation/TweenRunner.h"
#include "engine/assets/Registry.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/base/MainThread.h"
#include "engine/host/GameLoop.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/input/EventSystem.h"
#include "engine/ui/input/InputModule.h"
#include "platform/HostRuntime.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::Alert;

namespace {

class AlertTest : public testing::Test {
protected:
    // Registration comes before any template is loaded, since a template can only name components
    // that the registry knows. Without the event system and its input module, touches and keys
    // would not reach a dialog.
    AlertTest() {
        Locale::RegisterLocale(Registry::Current());
        Alert::RegisterAlerts(Registry::Current());
        SceneObject& events = SceneObject::Create("events");
        events.Add<EventSystem>();
        events.Add<InputModule>();
    }

    static std::unique_ptr<EngineAlertView> MakeView(std::vector<std::string> buttons = {"Yes", "No"}) {
        auto view = std::make_unique<EngineAlertView>(Resources::Load<Template>("alerts/dialog"));
        view->SetMessage("Do you want to play?");
        view->SetButtons(std::move(buttons));
        return view;
    }

    void Frames(int count, const InputFrame& input = {}) {
        for (int i = 0; i < count; ++i)
            _loop.Frame(1.0 / 60, input);
    }
    static SceneObject* Find(const std::string& name) { return World::Current().FindObject(name); }
    static bool IsDialogOpen() { return Find("alert"); }
    /// With a finger, once the dialog stands still.
    void Press(int button) {
        // Half a second, 30 frames of 1/60, lets the dialog come to rest. A press before that may
        // go unanswered, as OneThatComesByItselfIsNotAnsweredUnread shows.
        Frames(30);
        PressBlindly(button);
    }
    // Button numbers are child positions under "buttons", so 0 is the first one given to
    // SetButtons. A dialog must be open, because the result of Find is used unchecked.
    void PressBlindly(int button) {
        const SceneObject& target = Find("buttons")->Child(static_cast<size_t>(button));
        const Vector2 finger = Screen::Current().ToPixel(target.GetTransform().Position());
        // The finger goes down in one frame and up in the next, with the same id and place, so
        // that the two phases make one press.
        for (const auto phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
            InputFrame input;
            input.touches.push_back({.id = 0, .position = finger, .phase = phase});
            Frames(1, input);
        }
        Frames(2); // the phone's answers come in the next frame
    }
    // The key is in the input of a single frame; the frames after it carry none, so it counts as
    // one press.
    void PressBackKey() {
        InputFrame escape;
        escape.keys.push_back({Key::Escape});
        Frames(1, escape);
        Frames(3);
    }

    HostRuntime _phone;
    ManualClock _clock;
    GameLoop _loop;
    std::vector<int> _answers;
    std::function<void(int)> _answer = [this](int button) { _answers.push_back(button); };
};

} // namespace

TEST_F(AlertTest, TellsWhichButtonWasPressedOnceAndDisappears) {
    const auto view = MakeView();
    view->Show(_answer);
    EXPECT_FALSE(Find("title")) << "what has no text takes no room";
    EXPECT_FALSE(Find("signature"));
    EXPECT_FALSE(Find("input"));
    Press(1);
    EXPECT_EQ(_answers, std::vector{1});
    EXPECT_FALSE(IsDialogOpen());

    view->SetInput(true);
    std::string typed;
    view->Show([&](int) { typed = view->InputText(); });
    Find("input")->Get<InputField>()->SetText("Rose");
    Press(0);
    EXPECT_EQ(typed, "Rose");
    // The view is shown once more after an answer. Its input has to start empty, or "Rose" from
    // the showing before would come back.
    view->Show(_answer);
    view->Hide();
    EXPECT_EQ(view->InputText(), "") << "nothing was typed into this one";
}

// The message has 500 × 28 = 14000 characters, which must scroll inside their window instead of
// pushing the buttons away. The press at the end succeeds only if button 1 can still be reached by
// a finger.
TEST_F(AlertTest, AnEndlessMessageLeavesItsButtonsOnTheScreen) {
    std::string endless;
    for (int i = 0; i < 500; ++i)
        endless += "All servers rest on Sunday. ";
    const auto view = MakeView();
    view->SetMessage(endless);
    view->Show(_answer);
    Frames(30);
    const auto* scroll = Find("message")->Get<ScrollView>();
    EXPECT_EQ(scroll->Position(Axis::Vertical), 1) << "it begins at the top";
    EXPECT_GT(scroll->Content()->GetTransform().Height(), 4 * scroll->GetTransform().Height());
    Press(1);
    EXPECT_EQ(_answers, std::vector{1});
}

// The outer callback shows the same view again from within its own answer, and the inner one
// destroys it. Code that calls back therefore must not use the view's members afterwards. The
// first press leaves the new dialog open, the second leaves none.
TEST_F(AlertTest, ACallbackMayShowTheViewAgainOrDestroyIt) {
    auto view = MakeView();
    view->Show([&](int) { view->Show([&](int) { view = nullptr; }); });
    Press(0);
    EXPECT_TRUE(IsDialogOpen());
    Press(0);
    EXPECT_FALSE(IsDialogOpen());
    EXPECT_FALSE(view);
}

TEST_F(AlertTest, WhatCantBeShownLeavesNothingBehind) {
    EXPECT_THROW(EngineAlertView(nullptr), MissingReferenceException);
    EXPECT_THROW(MakeView({})->Show(_answer), ArgumentException);
    EXPECT_THROW(IosAlertViewFactory().Create(""), NotImplementedException);
    // This template has an object called "alert" but no components, so the error comes only from
    // Show. The check below then makes sure that the object made for it is gone again.
    EngineAlertView stranger(std::make_shared<Template>("stranger", "object alert"));
    EXPECT_THROW(stranger.Show(_answer), MissingComponentException);
    EXPECT_FALSE(IsDialogOpen());
}

TEST_F(AlertTest, AnAwaitedAlertEndsWithItsAnswerOrItsToken) {
    // The lambda cancels its source before handing out the token, so the task is cancelled from
    // the start and no dialog appears.
    EXPECT_TRUE(AlertViewExtensions::ShowAsync(MakeView(),
                                               [] {
                                                   const CancellationSource cancelled;
                                                   cancelled.Cancel();
                                                   return cancelled.Token();
                                               }())
                    .IsCancelled());
    EXPECT_FALSE(IsDialogOpen());

    const CancellationSource source;
    // The view is a temporary that nobody else holds, so it has to be kept alive until the answer
    // comes.
    const Task<int> answered = AlertViewExtensions::ShowAsync(MakeView(), source.Token());
    Press(1);
    EXPECT_EQ(answered.Result(), 1);
    const Task<int> cancelled = AlertViewExtensions::ShowAsync(MakeView(), source.Token());
    EXPECT_TRUE(IsDialogOpen());
    // Both alerts share this token. Only the open one is cancelled; the first already has its
    // answer and must keep the 1.
    source.Cancel();
    EXPECT_TRUE(cancelled.IsCancelled());
    EXPECT_EQ(answered.Result(), 1);
    Frames(1);
    EXPECT_FALSE(IsDialogOpen());

    const std::shared_ptr<IAlertView> view = MakeView();
    view->SetInput(true);
    const Task<int> typed = AlertViewExtensions::ShowAsync(view);
    Find("input")->Get<InputField>()->SetText("Rose");
    Press(0);
    EXPECT_EQ(typed.Result(), 0);
    EXPECT_EQ(view->InputText(), "Rose") << "also when the dialog is gone";
}

TEST_F(AlertTest, OneBackKeyAnswersOnlyTheTopDialog) {
    const auto banner = MakeView(), lower = MakeView({"OK"}), upper = MakeView({"OK"});
    banner->Show(_answer);
    lower->Show(_answer);
    // Hidden while `lower` lies above it, `banner` must not disturb the order of those that
    // remain. The back key then belongs to `upper` alone, whose callback records 100; a 0 in the
    // list would mean that `lower` was answered as well.
    banner->Hide();
    upper->Show([this](int) { _answers.push_back(100); });
    Frames(2);
    PressBackKey();
    EXPECT_EQ(_answers, std::vector{100});
}

TEST_F(AlertTest, OneThatComesByItselfIsNotAnsweredUnread) {
    const auto view = MakeView({"OK"});
    // Posted work shows the dialog during a frame and not in reply to a touch. After five frames,
    // about 0.08 seconds, neither the touch nor the back key may answer it.
    MainThread::Post([&] { view->Show(_answer); });
    Frames(5);
    PressBlindly(0);
    PressBackKey();
    EXPECT_TRUE(_answers.empty());
    // With its tweens killed the dialog can't finish its animation, and yet it has to accept a
    // press after the usual wait.
    TweenRunner::Current().KillAll(); // as a restart does
    Press(0);
    EXPECT_EQ(_answers, std::vector{0});
}

TEST_F(AlertTest, TheInstallerChoosesBetweenTheEnginesAndThePhonesDialogs) {
    // Both kinds of dialog go through the same steps, so they have to agree on refusing a view
    // without buttons, replacing an open dialog and accepting an empty callback.
    for (const bool isNative : {false, true}) {
        AlertInstaller installer;
        installer.Settings.UseNativeAlert = isNative;
        if (!isNative) // the phone has its own
            installer.Settings.EngineAlertViewTemplate = Resources::Load<Template>("alerts/dialog");
        installer.Settings.AlternativeEngineAlertViewTemplates.Set(
            IAlertViewFactory::ExceptionAlertViewType, std::make_shared<Template>("exception", "object exception"));
        const Tests::TestServices services([&](auto& container) { installer.InstallBindings(container); });
        auto* factory = FindService<IAlertViewFactory>();
        const auto view = AlertViewFactoryExtension::Create(*factory, "Welcome", "Shall we begin?");
        EXPECT_EQ(As<EngineAlertView>(view.get()) == nullptr, isNative);
        EXPECT_THROW(view->Show(_answer), ArgumentException);
        view->SetButtons({"Yes", "No"});
        view->Show([](int) { FAIL() << "replaced by the next one"; });
        view->Show(_answer);
        Press(1);
        EXPECT_EQ(_answers, std::vector{1});
        EXPECT_FALSE(IsDialogOpen());
        view->Show({});
        Frames(2);
        EXPECT_TRUE(IsDialogOpen()) << "also when nobody waits for its answer";
        view->Hide();
        Frames(2);
        // The second pass expects exactly one answer again.
        _answers.clear();
        // The missing component shows that "exception" got its alternative template, for
        // "alerts/dialog" has all it needs.
        if (!isNative)
            EXPECT_THROW(factory->Create("exception")->Show(_answer), MissingComponentException);
    }
}
