#pragma once

#include "auth/logic/server_files.h"
#include "auth/logic/services.h"

namespace auth {

// Fetches the three kinds of data file, and holds the current server list and notices. A fetch that
// fails, or whose file is refused, leaves the current one in force and shows nothing.
class Downloads {
public:
    using Action = std::function<void()>;

    Downloads(Services services, ServerConfig scon, std::string updateUrl);

    ServerConfig& scon() { return mScon; }
    const Broadcast& broadcast() const { return mBroadcast; }

    // Phones and tablets only. `onNewDefault` runs when the new file recommends another line.
    void requestScon(Action onNewDefault = {});

    // `line` is the number that `fileNumberOf` gives.
    void requestBroadcast(int line, Action onSuccess);
    void requestActivityControl(int line, Action onSuccess, Action onFailure);

    // Lines that were merged share their files.
    int fileNumberOf(int zoneId) const;

    // The text of the current update notices, once for each id: the id counts as seen from now on.
    std::optional<std::string> takeUpdateNotice();

private:
    // `adopt` makes the content current, if it is sound, and answers whether `onSuccess` is due.
    void getFileFromURL(const std::string& url, std::function<bool(const std::string&)> adopt,
                        Action onSuccess, Action onFailure);

    Services mServices;
    std::string mUpdateUrl;
    ServerConfig mScon;
    Broadcast mBroadcast;
};

} // namespace auth
