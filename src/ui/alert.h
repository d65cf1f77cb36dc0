#pragma once

#include <functional>
#include <string>

namespace ui {

class Frame;

// A question or a notice that blocks every touch until it is answered:
//   frame.alert.create(text).withTwoButtons([this] { buy(); }).show();
// The function runs after the alert has closed; the second button only closes. Enter confirms;
// Escape declines a question and confirms a notice. Neither a finger nor a key that was already on
// its way answers it, and while the connection is being restored, a question cannot be confirmed.
class Alert {
public:
    using Callback = std::function<void()>;

    Alert& withOneButton(Callback onConfirm = {});
    Alert& withTwoButtons(Callback onConfirm);
    void show();

private:
    friend class Alerts;
    Alert(Frame& frame, std::string text) : mFrame(frame), mText(std::move(text)) {}

    Frame& mFrame;
    std::string mText;
    Callback mOnConfirm;
    bool mAsks = false;
};

// Makes alerts. One is shown at a time over the running scene; later ones wait for its answer.
class Alerts {
public:
    explicit Alerts(Frame& frame) : mFrame(frame) {}

    Alert create(std::string text) const;
    Alert create(int stringId) const;
    // Whether an alert is waiting for its answer.
    bool isShowing() const;

private:
    Frame& mFrame;
};

} // namespace ui
