#pragma once

#include "engine/assets/sharedbytes.h"
#include "engine/widgets/text/font.h"

struct FT_FaceRec_;

namespace engine
{

/// The font in a ".ttf", ".ttc" or ".otf" file. For a character that it lacks it shows the file's own sign.
class TrueTypeFont : public Font
{
public:
    /// Throws for bytes that are not a font.
    explicit TrueTypeFont(Ref<SharedBytes> file);
    ~TrueTypeFont() override;

    float Descent() override { return mDescent; }
    void Unload() override;

protected:
    float MeasureAdvance(char32_t character) override;
    Bitmap Draw(char32_t character, int size, bool isBold) override;
    void Dead() override;

private:
    /// The opened font; null when the file can't be opened.
    FT_FaceRec_* Face();

    Ref<SharedBytes> mFile;
    FT_FaceRec_* mFace = nullptr;
    float mDescent = 0;
};

} // namespace engine
