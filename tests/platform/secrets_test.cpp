/*
 * Runs texts holding the marker word "hush" through the debug settings loader and through the
 * functions that prepare addresses and answers for display, then checks that the marker is gone.
 */
#include "engine/core/file.h"
#include "engine/services/encoding.h"
#include "platform/platforminternal.h"
#include "platform/platformlogic.h"
#include "platform/platformrequest.h"
#include "recordedlog.h"

TEST(Secrets, StayOutOfTheLog)
{
    RecordedLog log;
    std::string lines;
    // The four lines differ in how the key and its value are separated, by a colon, an equals sign
    // or a space, and one begins with a space.
    for (const char* line :
         {"NoSuchUrl:https://u:hush@h/p?token=hush", "NoticeKey:hush", " AppId=hush", "VoiceAppKey hush"})
        lines += line + std::string("\n");
    PlatformInternal::DEBUG_CONFIG_FILE() = log.Folder() + "/debugconf.txt";
    engine::File::Replace(PlatformInternal::DEBUG_CONFIG_FILE(), lines);
    PlatformLogic::LoadDebugInfo();
    // Four logged lines prove that the loader did write, so the zero below cannot come from an
    // empty log.
    EXPECT_EQ(log.Count("SetDebugInfo line"), 4);
    EXPECT_EQ(log.Count("hush"), 0);
    EXPECT_EQ(WithShownAddresses(R"({"a":"http:\/\/u:hush@h\/p?hush","b":["https://h/q?hush"]})"),
              R"({"a":"http://h/p","b":["https://h/q"]})");
    EXPECT_EQ(WithShownAddresses("http://u:hush@a/p;http://u:hush@b/q?a;hush"), "http://a/p;http://b/q");
}

TEST(Secrets, AHugeAnswerIsShownAtOnceAndInPart)
{
    // The last piece takes six bytes in UTF-8, so a cut at a fixed byte count can fall inside a
    // character.
    for (const char* piece : {"http://u:hush@b ", "a;http://u:hush@b?", ":::::", "中文"})
    {
        std::string answer;
        while (answer.size() < 2000000) // takes minutes unless each part is read once
            answer += piece;
        const std::string shown = ShownAnswer(answer);
        EXPECT_LT(shown.size(), 5000u);
        EXPECT_EQ(shown.find("hush"), shown.npos);
        EXPECT_EQ(engine::Decode(engine::AsBytes(shown), engine::Encoding::UTF8), shown); // no character is cut
    }
}
