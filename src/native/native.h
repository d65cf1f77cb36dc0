#pragma once

#include "native/digest.h"
#include "native/gate_connection.h"
#include "native/platform.h"

namespace native {

// The app's own layer below the game: the connection to the gate, and what the device and the
// publishing channel offer.
class Native : public GateConnection {
public:
    explicit Native(std::string pinnedKey = {}, PlatformFacts facts = {},
                    std::shared_ptr<DeviceBridge> device = nullptr)
        : GateConnection(std::move(pinnedKey)), mFacts(std::move(facts)),
          mDevice(device ? std::move(device) : std::make_shared<DeviceBridge>())
    {
    }

    PlatformFacts& facts() { return mFacts; }
    const PlatformFacts& facts() const { return mFacts; }
    DeviceBridge& device() { return *mDevice; }

    bool isDevelop() const { return mFacts.develop; }
    const std::string& sdkProvider() const { return mFacts.provider; }
    const std::optional<std::string>& sdkLanguage() const { return mFacts.language; }

private:
    PlatformFacts mFacts;
    std::shared_ptr<DeviceBridge> mDevice;
};

} // namespace native
