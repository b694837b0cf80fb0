// What a phone's system does for its programs, on a machine that is none: consent, notifications, the file picker.
#include "engine/core/Log.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/Files.h"
#include "engine/platform/Json.h"
#include "engine/platform/Window.h"
#include "engine/platform/services/Consent.h"
#include "engine/platform/services/FilePicker.h"
#include "engine/platform/services/Later.h"
#include "engine/platform/services/StandIns.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

class StandInConsent final : public Consent {
public:
    void Initialise(Delegate<void(ConsentStatus)> done) override {
        // Settled at the call and not after the delay: a change of NeedsConsentForm in between
        // doesn't alter this answer.
        const ConsentStatus status = IsFormRequired() ? ConsentStatus::Required : ConsentStatus::NotRequired;
        Later::Do(StandIns::Delay, [done, status] {
            if (done) done(status);
        });
    }
    bool IsFormRequired() const override { return StandIns::NeedsConsentForm; }
    void ShowFormIfRequired(Delegate<void()> done) override {
        // Without a form there is no delay, but the answer still goes through Later::Do, so `done`
        // takes the same path in both cases.
        Later::Do(IsFormRequired() ? StandIns::Delay : 0, [done] {
            if (done) done();
        });
    }
    bool MayShowPersonalisedAds() const override { return StandIns::AgreesToPersonalisedAds; }
};

// Waiting and delivered notifications lie in one map, and only their time tells them apart.
// Changes just mark the file as outdated; ShowDue has to be called again and again, since it shows
// what is due and writes the file.
class StandInNotifications final : public Notifications {
public:
    bool IsPermitted() const override { return _isPermitted; }
    void RequestPermission() override {
        // Reads the setting when the delay is over. The flag is static, so the lambda captures
        // nothing and works even if this object is gone.
        Later::Do(StandIns::Delay, [] { _isPermitted = StandIns::PermitsNotifications; });
    }
    void RegisterChannel(const NotificationChannel& channel) override {
        StandIns::NotificationChannels[channel.Id] = channel;
    }
    void Schedule(const std::string& channel, int id, const Notification& notification) override {
        // An id that is already there is replaced, and IsShown starts as false again, so a
        // notification planned anew is shown anew.
        StandIns::ScheduledNotifications[id] = {channel, notification};
        _isWritten = false;
    }
    void Cancel(int id) override {
        StandIns::ScheduledNotifications.erase(id);
        _isWritten = false;
    }
    void CancelAllScheduled() override {
        // The time decides here, not IsShown: one whose time has come stays, even if ShowDue
        // hasn't got to it yet.
        std::erase_if(StandIns::ScheduledNotifications, [](const auto& entry) { return !IsDelivered(entry.second); });
        _isWritten = false;
    }
    void ClearDelivered() override {
        std::erase_if(StandIns::ScheduledNotifications, [](const auto& entry) { return IsDelivered(entry.second); });
        _isWritten = false;
    }

    void ShowDue() override {
        // Without a main window this is false, and notifications are shown as if the game were in
        // the background.
        const bool isHere = Window::Main() && Window::Main()->IsInForeground();  // he sees for himself
        for (auto& [id, waiting] : StandIns::ScheduledNotifications) {
            if (waiting.IsShown || !IsDelivered(waiting)) continue;
            // Marked even if nothing appears, because the player is here or gave no permission.
            // Otherwise everything he had missed would pop up together as soon as he left the
            // window.
            waiting.IsShown = true;
            if (_isPermitted && !isHere) Desktop::Notify(waiting.What.Title, waiting.What.Text);
        }
        // Takes the mark and sets it in one step, so any number of changes between two calls costs
        // one write.
        if (!std::exchange(_isWritten, true)) Write();
    }

private:
    /// For whoever wants to know what is planned, and would show it while the game doesn't run.
    static void Write() {
        Json::List list;
        for (const auto& [id, waiting] : StandIns::ScheduledNotifications)
            list.push_back(Json::Members{{"id", id},
                                         {"time", waiting.What.FireTime.Write()},
                                         {"title", waiting.What.Title},
                                         {"text", waiting.What.Text}});
        Files::Write(Files::User() / "notifications.json", Json(std::move(list)).Write());
    }

    static bool IsDelivered(const StandIns::Waiting& waiting) { return waiting.What.FireTime <= Clock::Now(); }

    // Shared by all instances and kept only in memory, so permission has to be requested again in
    // each run. _isWritten begins as true, so a run that plans nothing leaves the file alone.
    static inline bool _isPermitted = false, _isWritten = true;
};

class StandInFilePicker final : public FilePicker {
public:
    fs::path Folder() const override { return StandIns::SharedFolder(); }

    void Export(const fs::path& file, Delegate<void(Given)> done) override {
        // Only the last part of the path is kept, so files of the same name from different folders
        // replace each other here.
        const fs::path copy = StandIns::SharedFolder() / file.filename();
        std::error_code error;
        fs::create_directories(copy.parent_path(), error);
        // The cancel switch is tested first, so a cancelled export copies nothing.
        const bool isCopied =
            !StandIns::CancelsFilePicker && fs::copy_file(file, copy, fs::copy_options::overwrite_existing, error);
        if (isCopied) Log::Info("exported to ", copy.string());
        // No copy has two meanings, and `error` tells them apart: set, something failed; clear,
        // the player cancelled. It is set by creating the folder or by copying.
        const Given given = isCopied ? Given::Yes : error ? Given::Failed : Given::No;
        // The file is already in place when `done` hears of it.
        Later::Do(StandIns::Delay, [done, given] {
            if (done) done(given);
        });
    }

    void Pick(const std::string& type, Delegate<void(std::optional<fs::path>)> done) override {
        // Chosen now and handed over later: a file that arrives during the delay isn't considered.
        const std::optional<fs::path> chosen = StandIns::CancelsFilePicker ? std::nullopt : Newest(type);
        Later::Do(StandIns::Delay, [done, chosen] {
            if (done) done(chosen);
        });
    }

private:
    std::optional<fs::path> Newest(const std::string& type) const {
        std::optional<fs::path> newest;
        std::error_code error;
        // If the folder can't be opened, for instance because nothing was ever exported, the error
        // overload gives an empty range and the answer is none.
        for (const fs::directory_entry& file : fs::directory_iterator(StandIns::SharedFolder(), error)) {
            const std::string extension = file.path().extension().string();
            // extension() includes the dot, so ".png" is cut to "png" before its type is looked
            // up. A file without an extension fits only if no type is asked for.
            const bool fits = type.empty() || (!extension.empty() && TypeOf(extension.substr(1)) == type);
            if (fits && (!newest || file.last_write_time() > fs::last_write_time(*newest))) newest = file.path();
        }
        return newest;
    }
};

}  // namespace

fs::path StandIns::SharedFolder() { return Files::User() / "shared"; }

std::unique_ptr<Consent> Consent::MakeStandIn() { return std::make_unique<StandInConsent>(); }
std::unique_ptr<Notifications> Notifications::MakeStandIn() { return std::make_unique<StandInNotifications>(); }
std::unique_ptr<FilePicker> FilePicker::MakeStandIn() { return std::make_unique<StandInFilePicker>(); }

}  // namespace engine
