// A spin of the prize wheel, drawn in software. At 540 x 960, 99 frames of 100 must stay below 8 ms.

#include "benchmarks/PlayedGame.h"
#include "game/extras/wheel/SpinningWheelPopupController.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

void Spin(benchmark::State& state) {
    for (auto _ : state) {
        PlayedGame game(state, 20);
        Service<PlayerModel>().Resources().Set("ticket", 1);
        PushAlone(SpinningWheelPopupController::kTemplate,
                  UI::WithComponent<SpinningWheelPopupController>([](SpinningWheelPopupController& popup) {
                      popup.Init(SpinningWheelTrackingOpenSource::SagaMap, false, false);
                  }));
        game.Play("wait SpinningWheelPopup\nframes 60");
        game.BeginMeasuring();
        game.Play("tap spin\nframes 390");
        game.Report();
    }
}
PLAYED_BENCHMARK(Spin)->Arg(540)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Lexmoor
