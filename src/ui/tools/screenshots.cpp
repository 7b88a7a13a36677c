#include "ui/tools/zouitools.h"

#include "camera/zocamera.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/input/screen.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/device.h"
#include "frame/zoengineroot.h"
#include "scene/cutscene/zoreelixman.h"
#include "script/hook.h"

namespace
{

engine::Camera* ScreenshotSceneCamera()
{
    engine::Camera* const cutScene = ZoReelixMan::Instance().ActiveCamera();
    if (cutScene && cutScene->GetNode()->IsActiveItself())
        return cutScene;
    const ZoCamera* const game = ZoEngineRoot::ZoCamera();
    return game ? game->MainCamera() : nullptr;
}

engine::Ref<engine::Texture2D> ReadScreenshot(const engine::Rect& pixels)
{
    const auto texture =
        engine::Make<engine::Texture2D>(static_cast<int>(pixels.width), static_cast<int>(pixels.height), false);
    texture->ReadPixels(pixels);
    return texture;
}

/// Lends the cameras a target, and puts the UI back however the drawing ends.
class OffScreenShot
{
public:
    OffScreenShot(const engine::TargetInfo& size, engine::Camera* otherCamera)
        : mTarget(engine::Make<engine::RenderTexture>(size)), mOther(otherCamera)
    {
        if (mTarget->Width() != size.width || mTarget->Height() != size.height)
            throw std::invalid_argument("a screenshot cannot have that size");
        if (!mScene)
            throw std::runtime_error("there is no camera for a screenshot");
    }
    OffScreenShot(const OffScreenShot&) = delete;
    OffScreenShot& operator=(const OffScreenShot&) = delete;
    ~OffScreenShot()
    {
        if (mIsOtherInStack && mScene)
            std::erase(mScene->PipelineData()->overlays, mOther);
        if (mUI)
            mUI->Enable(true);
        engine::RenderTexture::Active(nullptr);
        engine::DestroyNow(mTarget);
    }

    engine::Ref<engine::Texture2D> Take(bool withUI, bool withScene)
    {
        if (mUI)
            mUI->Enable(withUI);
        if (withScene)
            Draw(*mScene);
        if (mOther)
        {
            StackOther();
            Draw(*mOther);
        }
        engine::RenderTexture::Active(mTarget);
        return ReadScreenshot({0, 0, static_cast<float>(mTarget->Width()), static_cast<float>(mTarget->Height())});
    }

private:
    void Draw(engine::Camera& camera) const
    {
        const engine::Ref<engine::RenderTexture> before = camera.Target(); // a portrait has one of its own
        camera.Target(mTarget);
        camera.Render();
        camera.Target(before);
    }
    void StackOther()
    {
        engine::CameraPipelineData* const data = mScene->PipelineData();
        mIsOtherInStack = data && mOther != mScene && std::ranges::count(data->overlays, mOther) == 0;
        if (mIsOtherInStack)
            data->overlays.push_back(mOther);
    }

    engine::Ref<engine::RenderTexture> mTarget;
    engine::Ref<engine::Camera> mUI = ZoUITools::GetUICamera(), mScene = ScreenshotSceneCamera(), mOther;
    bool mIsOtherInStack = false; // for this shot only
};

} // namespace

std::string ZoUITools::ScreenShotPath()
{
    return ZoEngineRoot::PersistentDataPath() + "/ScreenShot";
}

engine::Ref<engine::Texture2D> ZoUITools::GetScreenShotByCaptureScreen(bool useUICamera, bool useMainCamera,
                                                                       engine::Camera* otherCamera, int width,
                                                                       int height)
{
    HOOK(useUICamera, useMainCamera, otherCamera, width, height);
    try
    {
        const engine::TargetInfo size{width ? width : engine::Screen::Width(),
                                      height ? height : engine::Screen::Height(), 1};
        return OffScreenShot(size, otherCamera).Take(useUICamera, useMainCamera);
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception);
        return nullptr;
    }
}

std::optional<std::vector<std::uint8_t>> ZoUITools::ScreenShotBytes(const std::string& filename)
{
    HOOK(filename);
    try
    {
        return GetScreenShotByCaptureScreen(true, true, nullptr, 0, 0)->Picture().Png();
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception, true);
        return std::nullopt;
    }
}

engine::Ref<engine::Texture2D> ZoUITools::CaptureScreenshot2(engine::Rect rect)
{
    HOOK(rect);
    rect.Left(std::max(rect.x, 0.0f));
    rect.Right(std::min(rect.Right(), engine::Screen::Size().x));
    rect.Bottom(std::max(rect.y, 0.0f));
    rect.Top(std::min(rect.Top(), engine::Screen::Size().y));
    return rect.width >= 1 && rect.height >= 1 ? ReadScreenshot(rect) : nullptr;
}

void ZoUITools::CaptureScreen(const engine::Rect& rect)
{
    HOOK_VOID(rect);
    engine::Folders::Create(ScreenShotPath());
    engine::Device::CaptureFrame(ScreenShotPath() + "/ScreenShotFull.png");
}

void ZoUITools::SaveTexture2D(const engine::Texture2D& texture, const std::string& path)
{
    HOOK_VOID(texture, path);
    const std::vector<std::uint8_t> jpeg = texture.Picture().Jpeg();
    if (const std::size_t slash = path.rfind('/'); slash != std::string::npos && slash > 0)
        engine::Folders::Create(path.substr(0, slash));
    engine::File::Replace(path, {reinterpret_cast<const char*>(jpeg.data()), jpeg.size()});
}
