#include "ui/frame.h"

#include "net/net.h"
#include "protocols/login/messages.h"
#include "role/client_role.h"
#include "ui/alert.h"
#include "ui/audio_wrapper.h"
#include "ui/guide.h"
#include "ui/guide_tip_ui.h"
#include "ui/help_view.h"
#include "ui/loading_ui.h"
#include "ui/strtb.h"
#include "ui/tip_ui.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"
#include "ui/util.h"

namespace ui {

struct Frame::Pieces {
    Frame& frame;
    StringTable strtb{frame.config};
    Util util{frame.config, frame.clientRole};
    UICenter center{frame.director, frame.net};
    AudioWrapper audioWrapper{frame.director};
    UIHelper uiHelper{frame};
    Alerts alert{frame};
    LoadingUI loadingUI{frame};
    HelpView helpView{frame};
    Guide guide{frame};
};

// They register themselves, so they come when the `Frame` is complete.
struct Frame::Screens {
    Frame& frame;
    TipUI tipUI{frame};
    GuideTipUI guideTipUI{frame};
};

Frame::Frame(const Services& services)
    : Services(services), mPieces(new Pieces{*this}), strtb(mPieces->strtb), util(mPieces->util),
      center(mPieces->center), audioWrapper(mPieces->audioWrapper), uiHelper(mPieces->uiHelper),
      alert(mPieces->alert), loadingUI(mPieces->loadingUI), helpView(mPieces->helpView),
      guide(mPieces->guide), mScreens(new Screens{*this})
{
    // Ahead of the features' observers, so that none of them acts on what is outdated.
    net.addObserver<login::SEnterWorld>([this](const auto&) {
        clientRole.getSelf().onEnterWorld();
        center.refill();
    });
}

Frame::~Frame()
{
    center.detachAll();
}

} // namespace ui
