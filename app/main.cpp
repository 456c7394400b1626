#include "app/autopilot/autopilot.h"
#include "app/autopilot/career.h"
#include "app/autopilot/input_script.h"
#include "app/autopilot/match_recorder.h"
#include "app/command_line.h"
#include "app/crowded_texts.h"
#include "app/report.h"
#include "app/trial_room.h"

#include "engine/core/background.h"
#include "engine/core/guard.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/drawing/drawing.h"
#include "engine/drawing/window.h"
#include "engine/frame_picture.h"
#include "engine/input/input.h"
#include "engine/loop.h"
#include "engine/scene/scenes.h"
#include "engine/sound/sound_device.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "game/frame/global_data.h"
#include "game/frame/service_settings.h"

#include <chrono>
#include <cstdio>
#include <thread>

using namespace Korvane;

namespace {
constexpr double FrameSeconds = 1 / 60.0;
constexpr double MaxFrameSeconds = 0.25;    // after a longer interruption the game doesn't catch up
constexpr const char* FirstScene = "Start";

/// Runs the program from the first frame to the last. The destructor saves the player's files and leaves the room, even after an error.
class Game {
public:
    explicit Game(CommandLine options) : m_Options(std::move(options))
    {
        if (m_Options.Seed)
            Random::Seed(*m_Options.Seed);
        if (!m_Options.Services.empty())
            Korvane::ServiceSettings::UseAllAt(m_Options.Services);
        if (m_Options.Date)
            UseDate(*m_Options.Date);
        if (!m_Options.Data.empty())
            Files::SetFolder(m_Options.Data);
        Files::LockFolder();    // if another running program uses the folder, this one saves nothing
        Window::Open("Korvane", {m_Options.Width, m_Options.Height});
        Window::SetIcon(Drawing("icons/korvane"));
        Input::StopTextInput();    // SDL starts it by itself, but then the system's input method may keep keys from the game
        m_Picture = std::make_unique<FramePicture>();
        if (!m_Options.Sound.empty())
            SoundDevice::OpenRecording(m_Options.Sound);
        else
            SoundDevice::Open(m_Options.Fast ? SoundDevice::Output::Silent : SoundDevice::Output::Speakers);
    }
    ~Game()
    {
        RunOrLogError("the last frame", [] {
            World::Get().NotifyQuit();
            World::Get().Clear();
        });
        m_Room.reset();
        RunOrLogError("the player's files", [] {
            Preferences::SaveChanges();
            Files::RetryFailedWrites();
        });
        Background::Finish();
        SoundDevice::Close();
        m_Picture.reset();
        Window::Close();
    }

    void Run()
    {
        OpenScene();
        if (m_Options.Autopilot || m_Options.Career > 0)
            AddAutopilot();
        if (!m_Options.Input.empty())
            m_Script = InputScript::Read(m_Options.Input);

        const double start = Time::ClockNow();
        double lastFrameStart = start;
        while (!Loop::HasQuit()) {
            const double frameStart = Time::ClockNow();
            const double passedSeconds = m_Options.Fast ? FrameSeconds : std::min(frameStart - lastFrameStart, MaxFrameSeconds);
            lastFrameStart = frameStart;
            RunFrame(static_cast<float>(passedSeconds));
            m_Report.AddFrame(Time::ClockNow() - frameStart);
            if (!m_Options.Crowded.empty())
                m_CrowdedTexts.Collect();
            if (m_Options.Seconds && Time::RealNow() >= *m_Options.Seconds)
                Loop::Quit();
            if (!m_Options.Fast) {
                const double secondsLeft = frameStart + FrameSeconds - Time::ClockNow();
                std::this_thread::sleep_for(std::chrono::duration<double>(std::max(secondsLeft, 0.0)));
            }
        }
        if (!m_Options.Report.empty())
            m_Report.Write(m_Options.Report, Time::ClockNow() - start);
        if (!m_Options.Crowded.empty())
            m_CrowdedTexts.Write(m_Options.Crowded);
        if (m_Room && !m_Room->Failure().empty())
            throw Error("Can't enter the room: " + m_Room->Failure());
    }

private:
    /// Opens the scene that the options name, alone or in a room with other players.
    void OpenScene()
    {
        GlobalData::Difficulty = m_Options.Difficulty;
        const auto scene = m_Options.Scene.empty() ? FirstScene : m_Options.Scene;
        if (m_Options.Host)
            m_Room = TrialRoom::Host(scene);
        else if (!m_Options.Join.empty())
            m_Room = TrialRoom::Join(m_Options.Join);
        else
            Scenes::Load(scene);
        if (m_Options.Date && scene != FirstScene)
            GlobalData::LoadWorldDateTime();    // `FirstScene`, the menu, does it by itself
    }

    void RunFrame(float passedSeconds)
    {
        Loop::PollEvents();
        if (m_Script)
            m_Script->Play(Time::RealNow());
        Loop::RunFrame(passedSeconds);
        if (m_Room) {
            m_Room->Advance();
            if (!m_Room->Failure().empty())
                Loop::Quit();
        }
        Draw();
    }

    void AddAutopilot() const
    {
        auto& trial = CreateObject("Trial");
        trial.KeepAcrossScenes();
        trial.Add<Autopilot>();
        const auto recorder = trial.Add<MatchRecorder>();
        if (m_Options.Career > 0) {
            trial.Add<Career>(m_Options.Career);
            return;
        }
        recorder->OnEnded().Add([this](const MatchRecord& record) {
            if (m_Room && m_Room->IsOpening())
                return;    // not the end of the trial: the match starts again, because another player has joined
            std::printf("%s  stages\n%s  %s\n", MatchRecord::ColumnHeadings(), record.Row().c_str(), record.Stages.c_str());
            Loop::Quit();
        });
    }

    /// Sets the clock to this date. Also turns off the time service, which would set the clock to the real date.
    static void UseDate(int64_t date)
    {
        Time::SetUnixSeconds(date);
        auto services = ServiceSettings::Instance();
        services.WorldTimeAddress.clear();
        Korvane::ServiceSettings::Use(services);
    }

    /// Draws the frame and saves a screenshot if one is due. With `--fast`, only the frames of screenshots are drawn.
    void Draw()
    {
        const auto isDue = [](const auto& screenshot) { return Time::RealNow() >= screenshot.At; };
        const auto screenshot = std::find_if(m_Options.Screenshots.begin(), m_Options.Screenshots.end(), isDue);
        const bool hasScreenshot = screenshot != m_Options.Screenshots.end();
        if (m_Options.Fast && !hasScreenshot)
            return;
        m_Picture->Draw();
        if (hasScreenshot) {
            m_Picture->Save(screenshot->File);
            m_Options.Screenshots.erase(screenshot);
        }
        Window::Present();
    }

    CommandLine m_Options;
    std::optional<InputScript> m_Script;
    std::unique_ptr<TrialRoom> m_Room;    // null without `--host` and `--join`
    Report m_Report;
    CrowdedTexts m_CrowdedTexts;
    std::unique_ptr<FramePicture> m_Picture;
};
}

int main(int count, char** arguments)
{
    if (count == 2 && std::string_view(arguments[1]) == "--help") {
        std::fputs(CommandLine::Help().c_str(), stdout);
        return 0;
    }
    if (count == 2 && std::string_view(arguments[1]) == "--scenes") {
        for (const auto& name : Scenes::Names())
            std::puts(name.c_str());
        return 0;
    }
    bool areOptionsValid = false;
    try {
        auto options = CommandLine::Read(count, arguments);
        areOptionsValid = true;
        Game(std::move(options)).Run();
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "korvane: %s\n", error.what());
        if (!areOptionsValid)
            std::fputs(CommandLine::Help().c_str(), stderr);
        return 1;
    }
}
