/*
 * Runs a match-3 level on behalf of scripts: it starts the level with a callback, reads keys and
 * pointer in each frame, plays sounds and effects, and reports the score at the end. EachFrame
 * acts on the current status, and the skipWin flag it sets is what the win steps check between
 * their waits. Time scale and music belong to the whole game, so their state is static and is
 * given back once no level is current. The prefabs for stripes and trails are cached in the level
 * and cloned for each use.
 */
#include "frame/minigame/zomatch3level.h"

#include "audio/zoaudiochannel.h"
#include "audio/zoaudioman.h"
#include "diagnostics/zologman.h"
#include "engine/core/application.h"
#include "engine/core/enumname.h"
#include "engine/core/preferences.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/rendering/renderers/renderer.h"
#include "engine/services/match3/match3boost.h"
#include "engine/widgets/tween/kittweens.h"
#include "frame/zoengineroot.h"
#include "resources/assethold.h"
#include "script/hook.h"

using engine::Input;
using engine::Match3Item;
using engine::Node;
using engine::Ref;

namespace
{

const auto registeredLevel = engine::Register<ZoMatch3Level>("ZoMatch3Level").Base<engine::Match3Level>();

constexpr const char* DEBUG_SETTINGS = "Assets&Candor&Resources&Scriptable&DebugSettings.asset";
constexpr const char* WIN_REWARD = "Assets&Candor&Resources&Scriptable&WinReward.asset";
constexpr const char* EFFECT_SETTING = "Assets&Candor&Resources&Scriptable&SystemEffectSetting.asset";
constexpr const char* BOMB_EXPLOSION = "Assets&Candor&Resources&Boosts&simple_explosion.prefab";
constexpr const char* AREA_EXPLOSION = "Assets&Candor&Resources&Boosts&area_explosion.prefab";
constexpr const char* SOUNDS = "Assets&Candor&Resources&Sounds&"; // a file for each, by its name
constexpr const char* MUSIC = "Assets&Candor&Resources&Sounds&Music.ogg";
constexpr std::int32_t MUSIC_CHANNEL = ZO_SOUND_CHANNEL_TYPE::DLGPANEL;

constexpr int MOST_TWEENS = 800;
constexpr float SILENT = -80, AUDIBLE = 1;
constexpr float MUSIC_FADE = 1; // seconds
constexpr int EXPLOSION_ORDER = 4;
constexpr std::int32_t ITEMS_WITHOUT_MOVES = 5; // striped after a level that counts no moves

/// Loads an asset that has to be used at once, since nothing holds it afterwards.
template <class T>
Ref<T> LoadAndRelease(const std::string& path)
{
    return engine::Cast<T>(AssetHold().Load(path));
}

Ref<Node> CloneAt(const Ref<Node>& source, const engine::vec3& position, const engine::quat& rotation)
{
    const Ref<Node> copy = engine::Clone(source);
    if (copy)
    {
        copy->GetTransform().Position(position);
        copy->GetTransform().Rotation(rotation);
    }
    return copy;
}

engine::Steps DestroyAfter(Node* node, float seconds)
{
    co_await engine::Seconds(seconds);
    engine::Destroy(node);
}

/// The key that opens it also closes it.
void TurnPauseMenu()
{
    const Node* canvas = Node::FindInWorld("CanvasGlobal");
    if (Node* menu = canvas ? canvas->Find("MenuPause") : nullptr)
        menu->Activate(!menu->IsActive());
}

} // namespace

void ZoMatch3Level::First()
{
    HOOK_VOID(this);
    const auto settings = LoadAndRelease<engine::Match3DebugSettings>(DEBUG_SETTINGS);
    // The values are copied into the level, because the loaded asset isn't held. Without the asset
    // the optional stays empty, and EachFrame then reads no hotkeys and leaves the time scale
    // alone.
    debugSettings = settings ? std::optional(settings->values) : std::nullopt;
    // Saved only when nothing is saved yet. If the game runs at 1 and an older level has set 2, a
    // new level must not store that 2 as the game's own scale.
    if (debugSettings && !msGameTimeScale)
        msGameTimeScale = engine::Time::Scale();
    engine::KitTweens::Init(MOST_TWEENS);
    engine::KitTweens::Reset();
    ZoEngineRoot::BuildBaseCameraStack(camera, nullptr); // the game's dialogs stay on top
    usesSocialNetwork = usesPurchases = false;
    // ZoStartGame may have run before this; its PrepareGame status must then survive.
    if (!mIsStarted)
        status = Status::Map;
    if (const auto reward = LoadAndRelease<engine::Match3WinReward>(WIN_REWARD))
        winReward = reward->amount;
}

void ZoMatch3Level::Destroyed()
{
    HOOK_VOID(this);
    ZoLogMan::LogError("Levelmanger OnDestroy ");
    finishCallback = nullptr;
    Match3Level::Destroyed();
    // A current level after the base class has cleaned up means that another one has taken over.
    // It still needs the shared time scale and music, so both are left for it to give back.
    if (Current())
        return;
    // The exchange empties the saved value, so that the First of a later level saves the game's
    // scale afresh.
    if (msGameTimeScale)
        engine::Time::Scale(*std::exchange(msGameTimeScale, std::nullopt));
    if (std::exchange(msHasMusic, false) && ZoEngineRoot::SoundMan())
        ZoEngineRoot::SoundMan()->StopChannelMusic(MUSIC_CHANNEL); // the game's own goes on
}

void ZoMatch3Level::Dead()
{
    finishCallback = nullptr;
    Match3Level::Dead();
}

void ZoMatch3Level::ZoStartGame(std::int32_t level, const ScoreCallback& luaCallback, bool isMuteMusic,
                                bool isMuteSound)
{
    HOOK_VOID(this, level, luaCallback, isMuteMusic, isMuteSound);
    ZoLogMan::LogError({"ZoStartGame level = ", level});
    finishCallback = luaCallback;
    engine::Preferences::SetInt("OpenLevel", level);
    engine::Preferences::Save();
    mIsStarted = true;
    status = Status::PrepareGame;
    musicMixer["MusicVolume"] = isMuteMusic ? SILENT : AUDIBLE;
    soundMixer["SoundVolume"] = isMuteSound ? SILENT : AUDIBLE;
    if (isMuteMusic || !ZoEngineRoot::SoundMan())
        return;
    ZoEngineRoot::SoundMan()->PlayChannelBackGroundMusic(MUSIC, MUSIC_CHANNEL, MUSIC_FADE, MUSIC_FADE);
    // Set only once the channel has been given the music, so a muted level doesn't by itself make
    // Destroyed stop a channel it hasn't used.
    msHasMusic = true;
}

void ZoMatch3Level::Play(Sound sound, float pitch)
{
    HOOK_VOID(this, sound, pitch);
    // Mute is read back from the mixer: ZoStartGame sets the volume to SILENT, and at or below
    // that no sound is requested.
    if (soundMixer["SoundVolume"] <= SILENT || !ZoEngineRoot::SoundMan())
        return;
    ZoAudioParam request(ZO_SOUND_TYPE::SOUND_UI);
    // A sound whose enum name is Bomb gives "Assets&Candor&Resources&Sounds&Bomb.ogg", so renaming
    // an enum value also changes the file that is looked up.
    request.ResPathName = SOUNDS + engine::EnumName(sound) + ".ogg";
    request.Pitch(pitch);
    ZoEngineRoot::SoundMan()->PlaySound(request);
}

void ZoMatch3Level::ZoCloseGameCallback(bool isFinished)
{
    HOOK_VOID(this, isFinished);
    if (!isFinished)
        score = -1;
    // The callback is taken out of the member before it runs. A second close then finds none, and
    // a callback that starts the next level can store a new one without it being wiped here.
    if (const ScoreCallback finished = std::exchange(finishCallback, nullptr))
        finished(score);
    ZoLogMan::LogError({"ZoCloseGameCallback Score = ", score});
}

void ZoMatch3Level::StripedShow(Node* obj, bool horrizontal)
{
    HOOK_VOID(this, obj, horrizontal);
    if (!obj)
        return;
    const Ref<Node> effect =
        NewEffect(stripesEffect, &SystemEffectSetting::stripedEffect, obj->GetTransform().Position());
    // An inactive copy is destroyed at once instead of being turned and timed.
    if (!effect || !effect->IsActive())
        return engine::Destroy(effect);
    if (!horrizontal)
        effect->GetTransform().Rotation(engine::AngleAxis(90, {0, 0, -1}));
    effect->GetTransform().Start(DestroyAfter(effect, 1));
}

Ref<Node> ZoMatch3Level::NewEffect(Ref<Node>& cached, SystemEffectSetting::Paths SystemEffectSetting::*paths,
                                   const engine::vec3& position)
{
    if (!cached) // also when its bundle has been unloaded since
    {
        const auto setting = LoadAndRelease<SystemEffectSetting>(EFFECT_SETTING);
        // The icon set is the index into the list: with four paths, 0 to 3 are valid, while -1 or
        // 4 gives no effect. Nothing is cached in that case, so the next call looks again.
        if (!setting || iconSet < 0 || iconSet >= std::ssize((*setting).*paths))
            return nullptr;
        cached = LoadAndRelease<Node>(((*setting).*paths)[iconSet]);
    }
    return CloneAt(cached, position, engine::FromEuler({0, 0, 0}));
}

void ZoMatch3Level::EachFrame()
{
    HOOK_VOID(this);
    if (debugSettings && debugSettings->enableHotkeys)
        ReadHotkeys();
    // Written again in each frame, so with debug settings a scale set elsewhere lasts until the
    // next frame at most. This is why First saves the game's own.
    if (debugSettings)
        engine::Time::Scale(status == Status::Playing ? debugSettings->TimeScaleItems : debugSettings->TimeScaleUI);
    if (status == Status::PreWinAnimations && Input::ButtonWentDown(Input::PRIMARY))
        skipWin = true;
    if (status == Status::Playing || status == Status::Tutorial)
        ReadPointer();
}

void ZoMatch3Level::ReadHotkeys()
{
    // Works on a copy, so the keys stay the same through all the checks, whatever the actions
    // below do.
    const engine::Match3DebugSettings::Values keys = *debugSettings;
    if (Input::KeyWentDown(keys.Regen))
        Regenerate();
    if (Input::KeyWentDown(keys.Win))
    {
        // A win forced by key counts at least one star; a higher number already reached is kept.
        stars = std::max(stars, 1);
        status = Status::PreWinAnimations;
    }
    if (Input::KeyWentDown(keys.Lose))
        limit = 1;
    if (Input::KeyWentDown(keys.Restart))
        RestartWithAnotherLife();
    if (Input::KeyWentDown(keys.SubSwitch))
        status = Status::ChangeSubLevel;
    if (Input::KeyWentUp(keys.Back) && status == Status::Playing)
        TurnPauseMenu();
    if (Input::KeyWentUp(keys.Back) && status == Status::Map)
        engine::Application::Quit();
}

void ZoMatch3Level::ReadPointer()
{
    if (Input::ButtonWentDown(Input::PRIMARY))
        if (const Ref<Match3Item> item = ItemAt(Input::Pointer()))
            Press(*item);
    if (Input::ButtonWentUp(Input::PRIMARY) && lastTouchedItem)
        lastTouchedItem->EndDrag();
    if (Input::IsButtonHeld(Input::SECONDARY))
        ShowTestMenu(ItemAt(Input::Pointer()));
}

void ZoMatch3Level::Press(Match3Item& item)
{
    // Remembered before the checks below, so letting go of the button calls EndDrag even on an
    // item whose drag was never begun.
    lastTouchedItem = &item;
    if (!item.isUsableNow || isDragBlocked)
        return;
    StartPlay();
    // On these two kinds a chosen boost isn't used up: it stays active, and the press begins a
    // drag if the item may leave its square.
    const bool mayExplode = item.kind != Match3Item::Kind::MULTICOLOR && item.kind != Match3Item::Kind::INGREDIENT;
    if (mayExplode && activeBoost == Boost::ExplodeArea)
        Explode(item, Sound::Bomb, AREA_EXPLOSION);
    else if (mayExplode && activeBoost == Boost::Bomb)
        Explode(item, Sound::ColorReplace, BOMB_EXPLOSION);
    else if (item.mayLeaveSquare)
        item.BeginDrag(Input::Pointer());
}

void ZoMatch3Level::Explode(Match3Item& item, Sound sound, const std::string& path)
{
    Play(sound, 1);
    // The boost is spent before the prefab is loaded, so it is gone even when no explosion can be
    // shown.
    activeBoost = Boost::None;
    const engine::Transform& pose = item.GetTransform();
    const Ref<Node> explosion = CloneAt(LoadAndRelease<Node>(path), pose.Position(), pose.Rotation());
    if (!explosion)
        return;
    isDragBlocked = true; // until the explosion has played, so never without one
    if (auto* renderer = explosion->Get<engine::Renderer>())
        renderer->sortingOrder = EXPLOSION_ORDER;
    if (auto* boost = explosion->Get<engine::Match3Boost>())
        boost->square = item.square;
}

// Goes through the win in order: stripes, then the extra items, then a wait for the last explosion
// and one more second. The flag is checked again after each stage because the player may skip
// during any of the waits.
engine::Steps ZoMatch3Level::PreWin(std::int32_t movesLeft)
{
    co_await StripeItems(isLimitMoves ? movesLeft : ITEMS_WITHOUT_MOVES);
    if (!skipWin)
        co_await FireExtraItems();
    if (skipWin)
        co_return;
    while (isDragBlocked)
        co_await engine::FixedStep();
    if (!skipWin)
        co_await engine::Seconds(1);
}

engine::Steps ZoMatch3Level::StripeItems(std::int32_t count)
{
    std::vector<Ref<Node>> trails;
    const Items items = RandomItems(count);
    // Set before the first trail starts, because OnTrailArrived counts it down, at once when no
    // trail can be made.
    stripesToCome = static_cast<std::int32_t>(items.size());
    for (const Ref<Match3Item>& item : items)
    {
        if (!item)
            continue;
        const engine::vec3 start = (movesCounter ? movesCounter->GetTransform() : GetTransform()).Position();
        const Ref<Node> trail = NewEffect(winTrail, &SystemEffectSetting::wintrailEffect, start);
        if (trail)
        {
            trails.push_back(trail);
            FlyTrail(*trail, *item,
                     [level = Ref<ZoMatch3Level>(this), item]
                     {
                         // The trail lands some frames later, when the level may be gone.
                         if (level)
                             level->OnTrailArrived(item);
                     });
        }
        else
        {
            // Without a trail the item is changed at once, so the counters go down just as if one
            // had landed.
            OnTrailArrived(item);
        }
        if (skipWin)
            co_return;
        // Spaces the starts: five items take 1.5 seconds, the wait after the last one included.
        co_await engine::Seconds(0.3f);
    }
    // A reference to a destroyed node tests false, so this waits until the last trail has gone.
    while (std::ranges::any_of(trails, [](const Ref<Node>& trail) { return static_cast<bool>(trail); }))
    {
        if (skipWin)
            co_return;
        co_await engine::NextFrame();
    }
    // Clears what the arrivals have left over. With 10 moves but 7 items, they bring the limit
    // down to 3, and this makes it 0.
    limit = 0;
}

void ZoMatch3Level::OnTrailArrived(const Ref<Match3Item>& item)
{
    // The counters go down even if the item has been destroyed or switched off in the meantime;
    // only the change to stripes needs a live item.
    --stripesToCome;
    if (isLimitMoves)
        --limit;
    if (item && item->GetNode()->IsActive())
        ChangeItem(*item, engine::Match3Board::RandomStripes());
}

engine::Steps ZoMatch3Level::FireExtraItems()
{
    // Asks the board anew each time, since one item going off can destroy other extra items or
    // lead to new ones. The status Win yields none and so ends both loops.
    const auto nextExtra = [this]
    {
        const Items extra = status == Status::Win ? Items() : ExtraItems();
        return extra.empty() ? nullptr : extra.front();
    };
    do
    {
        while (const Ref<Match3Item> item = nextExtra())
        {
            FireExtraItem(*item);
            if (skipWin)
                co_return;
            co_await engine::Seconds(0.1f);
            SearchMatches();
        }
        if (skipWin)
            co_return;
        // The search has to settle before the outer condition looks for extra items again, as it
        // may have made some.
        while (IsSearching())
            co_await engine::NextFrame();
    } while (nextExtra());
    SearchMatches();
}

void ZoMatch3Level::FireExtraItem(Match3Item& item)
{
    if (item.kind == Match3Item::Kind::MULTICOLOR)
    {
        // A multicolor item goes off together with a partner, here one random item, or null when
        // the board has none to give.
        const Items other = RandomItems(1);
        CheckItem(item, other.empty() ? nullptr : other.front().Get());
    }
    else
    {
        DestroyItem(item);
    }
    // PreWin waits after the last item until this is false again.
    isDragBlocked = true;
}
