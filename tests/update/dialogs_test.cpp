/*
 * Opens the built-in start dialogs from a freshly packed copy of the sample content, feeds them
 * update states or clicks, and reads what is shown. Open remembers the latest dialog, and the
 * helpers look up their paths in that one. An info object is shared between test and dialog: a
 * test changes it and hands it over again with SetInfoParam, and the dialog may write back into
 * it. Frames are run by hand, so closing and timing happen only when a test lets them.
 */
#include "assets/content.h"
#include "engine/core/application.h"
#include "engine/core/frame.h"
#include "engine/core/preferences.h"
#include "engine/widgets/controls/uislider.h"
#include "engine/widgets/sprites/uisprite.h"
#include "engine/widgets/text/uilabel.h"
#include "foundation/zolanguage.h"
#include "frame/zomainframe.h"
#include "platform/platforminternal.h"
#include "recordedlog.h"
#include "tools/pack/packer.h"
#include "ui/controls/buttons/zodlgbutton.h"
#include "ui/dialog/dlgroot.h"
#include "update/dialogs/dlglogo.h"
#include "update/dialogs/dlgupdate.h"
#include "update/dialogs/dlgupdatebeforegame.h"
#include "update/dialogs/dlgupdatemsgbox.h"
#include "update/dialogs/dlguseragreementpop.h"

#include <gmock/gmock.h>

namespace
{

// Sizes that a test sets directly, in place of a real download.
struct SizedInfo : InfoParam
{
    std::int64_t CurrentSize() const override { return current; }
    std::int64_t TotalSize() const override { return total; }
    std::int64_t current = 0, total = 0;
};

/// The sample's built-in screens, without a running client.
class StartScreens : public testing::Test
{
protected:
    using Button = MsgBoxTypes::MB_BUTTON;

    StartScreens()
    {
        // Copies only the parts these dialogs need, which keeps the packing short.
        for (const char* part :
             {"Update", "shader/UI", "Interface/Atlas", "Interface/AtlasSource", "Interface/Dependency/Font"})
        {
            const std::string to = folder.Path("content/Assets/Resources/") + part;
            std::filesystem::create_directories(to);
            std::filesystem::copy(std::string("content/Assets/Resources/") + part, to,
                                  std::filesystem::copy_options::recursive);
        }
        std::filesystem::copy("content/bundles.json", folder.Path("content"));
        EXPECT_TRUE(Packer(folder.Path("content"), folder.Path("game")).Pack());
        engine::Application::SetFolders(folder.Path("game"), log.Folder());
        // The expected texts are English, so the language is fixed before the first dialog opens.
        engine::Preferences::SetText("CUR_LANGUAGE", "EN");
        ZoMainFrame::CreateInstance();
    }
    ~StartScreens() override
    {
        // The dialogs go before the frame ends and the preferences are cleared, as they may still
        // use both.
        DlgRoot::ReleaseInstance();
        engine::Frame::End();
        engine::Preferences::Clear();
    }

    // The fixture keeps a second Ref, so the dialog can still be asked after the test's own one is
    // gone.
    template <class T>
    engine::Ref<T> Open()
    {
        const engine::Ref<T> made = ZoDlgPanel::CreateFromResource<T>(T::LAYOUT);
        dialog = made;
        return made;
    }
    template <class T>
    T* Part(const std::string& path) const
    {
        return dialog->Find(path)->GetNode()->Get<T>();
    }
    // Asks whether the node is active, not whether its label has a text. Text relies on this and
    // gives "" for a hidden label.
    bool IsShown(const std::string& path) const { return dialog->Find(path)->GetNode()->IsActive(); }
    /// What the player can read there.
    std::string Text(const std::string& path) const { return IsShown(path) ? Part<engine::UILabel>(path)->text() : ""; }
    void Click(const std::string& path) const { Part<DlgButton>(path)->SimulateClick(); }

    Content folder;
    RecordedLog log;
    engine::Ref<ZoDlgPanel> dialog;
    engine::Ref<SizedInfo> info = engine::Make<SizedInfo>();
};

TEST_F(StartScreens, TheUpdateShowsEachPhaseAndStartsTheGameOnce)
{
    const auto update = Open<DlgUpdate>();
    info->CenterNotice = "notice";
    update->SetInfoParam(info);
    EXPECT_EQ(Text("Notice"), "notice");
    EXPECT_TRUE(IsShown("Connecting") && !IsShown("Updating"));

    info->Session = UpdateSession::DownLoading;
    // 427 of 1000 KB is 42.7 percent. The label cuts it to 42, while the bar keeps 0.427.
    info->current = 427 * 1024;
    info->total = 1000 * 1024;
    update->SetInfoParam(info);
    EXPECT_EQ(Text("Updating/Sizes") + Text("Updating/Percent"), "(427.0KB / 1000.0KB)42 % ");
    EXPECT_EQ(Text("Updating/Description"), "Downloading the update");
    EXPECT_FLOAT_EQ(Part<engine::UISlider>("Updating/TotalBar")->value(), 0.427f);
    EXPECT_FALSE(IsShown("Notice") || IsShown("Connecting") || IsShown("LocalVersion"));
    EXPECT_FALSE(update->HasHandedOver());

    info->Session = UpdateSession::ToLogin;
    // Half of the bytes count as 47.5 in this state, not 50, and the label cuts that to 47. The
    // sizes are no longer shown, so the joined text holds the percentage alone.
    info->current = info->total / 2;
    info->SetProgressState(CUSTOM_LOAD_UI_STATE::CUSTOM_LOAD_ASSET);
    EXPECT_FLOAT_EQ(info->GetTotalProgress(), 47.5f);
    update->SetInfoParam(info);
    EXPECT_EQ(Text("Updating/Sizes") + Text("Updating/Percent"), "47 % ");
    EXPECT_TRUE(update->HasHandedOver() && IsShown("Starting"));

    ZoMainFrame& frame = *ZoMainFrame::Get();
    frame.SetClientState(ZoMainFrame::CLIENT_STATE::RECONNECT); // in place of what it has asked for
    // The same state comes a second time. If the dialog handed over again, it would replace
    // RECONNECT at the next Update.
    update->SetInfoParam(info);
    frame.Update();
    EXPECT_EQ(frame.ClientState(), ZoMainFrame::CLIENT_STATE::RECONNECT);
}

TEST_F(StartScreens, ARequestOpensTheBoxOnceAndItsAnswerMayCloseTheDialog)
{
    const auto update = Open<DlgUpdateBeforeGame>();
    std::vector<Button> answers;
    // MessageType is set for each request. After an answer, SetInfoParam without it doesn't open
    // the box again.
    const auto ask = [&](MsgBoxTypes::MB_STYLE style)
    {
        info->MessageType = UPDATE_MESSAGE_TYPE::UPDATE_HINT;
        info->MStyle = static_cast<int>(style);
        update->SetInfoParam(info);
        engine::Frame::Run(1);
    };
    info->ShowMessage = true;
    info->MessageTest = "Well?";
    info->ButtonCancel = "No";
    info->Info1 = std::vector<std::string>{"face_asking"};
    // OK closes the dialog from inside the box's own click, so the box must cope with its owner
    // closing meanwhile.
    info->Delegate = [&](Button button, const std::any&, const std::any&, const std::any&)
    {
        answers.push_back(button);
        if (button == Button::OK)
            update->Close();
    };
    info->BreakPointKey = "KEY";

    ask(MsgBoxTypes::MB_STYLE::OK_CANCEL);
    EXPECT_EQ(Text("DlgUpdateMsgBox/Text") + Text("DlgUpdateMsgBox/Cancel/Text"), "Well?No");
    EXPECT_EQ(Part<engine::UISprite>("DlgUpdateMsgBox/Face")->spriteName(), "face_asking");
    EXPECT_FALSE(IsShown("DlgUpdateMsgBox/OKCenter"));
    // Showing the request empties the key. The exchange reads that and puts KEY back, so a second
    // submission would be noticed below.
    EXPECT_EQ(std::exchange(info->BreakPointKey, "KEY"), "");
    Click("DlgUpdateMsgBox/Cancel");
    update->SetInfoParam(info);
    EXPECT_FALSE(IsShown("DlgUpdateMsgBox"));
    EXPECT_EQ(info->BreakPointKey, "KEY"); // not submitted twice

    // An unknown style still shows the message, only without the OK buttons. Nothing is clicked,
    // so it adds no answer to the list.
    ask(MsgBoxTypes::MB_STYLE(7));
    EXPECT_TRUE(IsShown("DlgUpdateMsgBox") && !IsShown("DlgUpdateMsgBox/OK") && !IsShown("DlgUpdateMsgBox/OKCenter"));
    info->ShowMessage = false;
    // The box is still open from the request before. With ShowMessage off, the new request hides
    // it.
    ask(MsgBoxTypes::MB_STYLE::OK);
    EXPECT_FALSE(IsShown("DlgUpdateMsgBox"));

    info->ShowMessage = true;
    ask(MsgBoxTypes::MB_STYLE::OK);
    Click("DlgUpdateMsgBox/OKCenter");
    engine::Frame::Run(1);
    update->SetInfoParam(info); // closed, it shows nothing
    // Two clicks, two answers: the unknown style and the hidden request gave none.
    EXPECT_THAT(answers, testing::ElementsAre(Button::CANCLE, Button::OK));
    EXPECT_TRUE(update->IsGone());
}

TEST_F(StartScreens, AMissingReviewBackgroundDoesNotHoldTheUpdateUp)
{
    bool hasGoneOn = false;
    // The callback has to run before the call returns, as no frame is run here and a missing
    // picture would otherwise stop the update.
    Open<DlgUpdate>()->SetTextureForMultiPackageInReview([&] { hasGoneOn = true; });
    EXPECT_TRUE(hasGoneOn);
}

TEST_F(StartScreens, TheLogoShowsEachPictureForItsTime)
{
    PlatformInternal::ZoLogoShowTime = 0.5f;
    PlatformInternal::ZoHealthShowTime = 0.25f;
    engine::Frame::Run(0); // the first frame has no length
    Open<DlgLogo>();
    std::string seen;
    for (int frame = 0; frame < 5; ++frame)
    {
        engine::Frame::Run(0.25);
        // Notes the first letter of the picture's name after each quarter of a second. ZZZNN means
        // three frames with one picture and then two with the next, which stays although its 0.25
        // seconds are over.
        seen += Part<engine::UITexture>("Picture")->mainTexture()->Name().substr(0, 1);
    }
    EXPECT_EQ(seen, "ZZZNN");
    EXPECT_EQ(Part<engine::UITexture>("Picture")->width(), 1200);
    // The times are static and would hold up logos in later tests.
    PlatformInternal::ZoLogoShowTime = PlatformInternal::ZoHealthShowTime = 0;
}

TEST_F(StartScreens, OnlyAcceptingTheAgreementIsRemembered)
{
    // Adds both flags, so 0 means that neither was stored and 2 that both were.
    const auto stored = []
    {
        return engine::Preferences::GetInt("FIRST_LOGIN_READ_AGREEMENT", 0) +
               engine::Preferences::GetInt("FIRST_LOGIN_POP_AGREEMENT", 0);
    };
    Open<DlgUserAgreementPop>();
    EXPECT_EQ(Text("Title"), "User agreement");
    EXPECT_EQ(Text("Accept/Text"), "I agree");
    // Rejecting closes the dialog and asks the application to quit, but stores nothing, so the
    // question would come again at the next start.
    Click("Reject");
    EXPECT_TRUE(engine::Application::IsQuitAsked() && dialog->IsClosed());
    EXPECT_EQ(stored(), 0);

    engine::Frame::Run(1);
    // Changed before the dialog opens, since its texts are expected in the new language from the
    // start.
    ZoLanguage::SetCurLanguage("ZH_CN");
    Open<DlgUserAgreementPop>();
    EXPECT_EQ(Text("Title"), "用户协议");
    Click("Accept");
    EXPECT_TRUE(dialog->IsClosed());
    EXPECT_EQ(stored(), 2);
    // The language is set through a static call, and the other tests expect English texts.
    ZoLanguage::SetCurLanguage("EN");
}

} // namespace
