// Texts that were given a text style follow it, but for what they have of their own.
#include "KU/StyleUse.h"
#include "QvSrv/Style/FontUtil.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/StepFollower.h"
#include "Ze/Annotation/FormattedDimBoxState.h"
#include "Ze/Annotation/LeaderTextState.h"
#include "Ze/StringUtil.h"
#include "Ze/TextStyleUtil.h"

#include <cmath>
#include <numbers>
#include <set>

namespace {
// What a style was before a step or a replacement. The data is a copy, so later edits of the style
// don't reach it. The reference serves to recognise the same style under another name and may be
// empty, as ChangeStyle needs just the name and the data.
struct StyleAsItWas
{
    std::wstring name;
    TQuRef<ZExTextStyle> style;
    ZExTextStyleData data;
};

// A value equal to the style's former one counts as following it, even if it was set by hand. With
// a former height of 3.5 and a new one of 5, a text of 3.5 becomes 5 and one of 4 stays 4.
template <class Value> void Follow(Value& value, const Value& before, const Value& now)
{
    // Doubles may have gone through conversions, such as degrees to radians, so an exact
    // comparison could take a following value for one of the text's own.
    constexpr double kSame = 1e-7;
    bool isAsBefore;
    if constexpr (std::is_same_v<Value, double>)
        isAsBefore = std::abs(value - before) < kSame;
    else
        isAsBefore = value == before;
    if (isAsBefore)
        value = now;
}

JOxTextStyleTemplate FollowFont(JOxTextStyleTemplate font, const JOxTextStyleTemplate& before,
                                const JOxTextStyleTemplate& now)
{
    Follow(font.face, before.face, now.face);
    Follow(font.height, before.height, now.height);
    Follow(font.weight, before.weight, now.weight);
    Follow(font.aspectRatio, before.aspectRatio, now.aspectRatio);
    // Flags follow bit by bit. With before 01, now 10 and font 11, both bits changed but just the
    // low one was as before, so that one is flipped and the result is 10: the font's own high bit
    // stays.
    const uint32_t changed = before.flags ^ now.flags, asBefore = ~(font.flags ^ before.flags);
    font.flags ^= changed & asBefore;
    // The name is taken over unconditionally, so a font with values of its own still belongs to
    // the style. An empty name detaches it.
    font.textStyle = now.textStyle;
    return font;
}

KYxTextLook FollowLook(KYxTextLook look, const KYxTextLook& before, const KYxTextLook& now)
{
    Follow(look.horizontal, before.horizontal, now.horizontal);
    Follow(look.vertical, before.vertical, now.vertical);
    Follow(look.lineSpacingStyle, before.lineSpacingStyle, now.lineSpacingStyle);
    Follow(look.lineSpacing, before.lineSpacing, now.lineSpacing);
    // Colour and by-layer are one choice and follow together. While both are by layer the stored
    // colour has no say, so a difference in it doesn't count as the text's own.
    if (look.isColorByLayer == before.isColorByLayer && (look.isColorByLayer || look.color == before.color)) {
        look.isColorByLayer = now.isColorByLayer;
        look.color = now.color;
    }
    return look;
}

// Gives the function each text of the document, and the font in which it is written unless it says otherwise.
template <class Visit> void ForEachText(const TQuDatabase& database, const Visit& visit)
{
    database.MainSegment().ForEach([&](TQuIDed& object) {
        if (auto* const string = dynamic_cast<KYxString*>(&object))
            visit(*string, string->GetDefaultFont());
        else if (auto* const text = dynamic_cast<ZExLeaderTextState*>(&object))
            visit(*text, text->GetFormattedText().defaultFont);
        else if (auto* const dimension = dynamic_cast<ZExFormattedDimBoxState*>(&object))
            visit(*dimension, dimension->GetFormattedText().defaultFont);
    });
}

// Without a name no style follows: the texts stay as they are.
void ChangeStyle(TQuDatabase& database, const StyleAsItWas& before, const std::wstring& name,
                 const ZExTextStyleData& now)
{
    // Nothing differs, so neither fonts nor texts are touched.
    if (before.name == name && before.data == now)
        return;
    // Fonts are changed under their existing ids, so the texts that refer to them need no new
    // codes. The ids are remembered, because the second half changes the look of just those texts
    // whose default font is among them.
    VOxTextStyleManager& fonts = VOxTextStyleManager::Of(database);
    const JOxTextStyleTemplate fontBefore = ZExTextStyleUtil::GetFont(before.name, before.data),
                               fontNow = ZExTextStyleUtil::GetFont(name, now),
                               symbolsBefore = ZExTextStyleUtil::GetSymbolFont(before.name, before.data),
                               symbolsNow = ZExTextStyleUtil::GetSymbolFont(name, now);
    std::set<int> changed;
    // Iterates over a copy, since Set changes the manager's fonts during the loop.
    for (const auto& [id, font] : std::map(fonts.GetAll()))
        if (font.textStyle == before.name) {
            // A font with the symbol face is compared with the style's symbol font. Against the
            // normal font its face would look like one of the text's own.
            const bool isOfSymbols = font.face == ZExTextStyleUtil::kSymbolFace;
            fonts.Set(id, isOfSymbols ? FollowFont(font, symbolsBefore, symbolsNow)
                                      : FollowFont(font, fontBefore, fontNow));
            changed.insert(id);
        }
    const KYxTextLook lookBefore = ZExTextStyleUtil::GetLook(before.data), lookNow = ZExTextStyleUtil::GetLook(now);
    // Face, height and the like are done with the fonts. Without a change of look or angle there
    // is no need to visit the texts.
    if (changed.empty() || (lookBefore == lookNow && before.data.angle == now.angle))
        return;
    ForEachText(database, [&](auto& text, int font) {
        if (!changed.contains(font))
            return;
        // Sets the look just when it differs, so unaffected texts aren't modified.
        if (const KYxTextLook look = FollowLook(text.GetLook(), lookBefore, lookNow); look != text.GetLook())
            text.SetLook(look);
        // Of the three kinds of text, KYxString alone has its rotation changed here. Styles hold
        // degrees and strings radians: 90 becomes about 1.5708 before it is compared. A string
        // with a box keeps its angle.
        if constexpr (std::is_same_v<std::remove_cvref_t<decltype(text)>, KYxString>) {
            constexpr double kDegree = std::numbers::pi / 180;
            double angle = text.GetRotationAngle();
            Follow(angle, before.data.angle * kDegree, now.angle * kDegree);
            if (!text.GetLook().hasBox && angle != text.GetRotationAngle())
                text.SetRotationAngle(angle);
        }
    });
}

// Records the styles before the step changes them, as their former values can't be had afterwards.
// The function returned runs on the changed document and compares each record with what the style
// is then.
ZOxStepFollower::Follow BeginStep(const ZOxSceneDoc& document)
{
    const VOxTextStyleManager* const fonts = VOxTextStyleManager::Find(document.GetTQuDb());
    std::vector<StyleAsItWas> styles;
    std::set<std::wstring> names;
    if (fonts)
        for (const auto& [id, font] : fonts->GetAll())
            if (!font.textStyle.empty() && names.insert(font.textStyle).second)
                if (const auto style = ZExTextStyleUtil::GetTextStyle(font.textStyle, &document))
                    styles.push_back({font.textStyle, style, style->GetData()});
    // Without a style in use there is nothing to compare later, so no function is returned.
    if (styles.empty())
        return {};
    return [styles = std::move(styles)](ZOxSceneDoc& changed, const TQuTxn&) {
        for (const StyleAsItWas& before : styles) {
            // It may have another name now, and the library a style with the old one.
            const TQuRef<ZExTextStyle> renamed =
                before.style ? ZExTextStyleUtil::GetTextStyle(before.style->GetStyleName(), &changed) : nullptr;
            // Being the same object decides. If "Note" was renamed to "Label", the lookup by the
            // present name returns the recorded object and the fonts move on to "Label". Otherwise
            // the old name is looked up.
            const TQuRef<ZExTextStyle> style =
                renamed && renamed == before.style ? renamed : ZExTextStyleUtil::GetTextStyle(before.name, &changed);
            // If no style is found, the name is empty and the data is the former, so values stay
            // while the fonts lose their style.
            ChangeStyle(changed.GetTQuDb(), before, style ? style->GetStyleName() : std::wstring(),
                        style ? style->GetData() : before.data);
        }
        return JAxResult();
    };
}

const ZOxStepFollower s_textFollower(ZOxStepFollower::ChangesValues, ZOxStepFollower::InPreviews,
                                     ZOxStepFollower::Begin(&BeginStep));

// Answers for text styles how often one is used and puts another in its place. It keeps a
// reference to the document, which must outlive it.
class TextStyleUse : public QOxStyleUse, public TQuInterface
{
public:
    explicit TextStyleUse(ZOxSceneDoc& document)
        : TQuInterface(document.GetTQuDb(), GetGuid(ZExTextStyle::GetInternalStylesCollectionNameStatic())),
          m_document(document)
    {
    }

    size_t CountUses(const ZOxStyle& style) const override
    {
        // Counts texts by their default font. Fonts that codes inside a text switch to aren't
        // looked at, and a document without a font manager gives 0.
        size_t uses = 0;
        const VOxTextStyleManager* const fonts = VOxTextStyleManager::Find(m_document.GetTQuDb());
        ForEachText(m_document.GetTQuDb(), [&](const auto&, int id) {
            const JOxTextStyleTemplate* const font = fonts ? fonts->Get(id) : nullptr;
            uses += font && font->textStyle == style.GetStyleName();
        });
        return uses;
    }
    void Replace(const ZOxStyle& style, const TQuRef<ZOxStyle>& by) override
    {
        // The style must be a text style, as the cast isn't checked. The replacement is checked,
        // and with one of another kind nothing happens.
        const auto& old = static_cast<const ZExTextStyle&>(style);
        if (const auto now = TQuRefCast<ZExTextStyle>(by))
            ChangeStyle(m_document.GetTQuDb(), {old.GetStyleName(), {}, old.GetData()}, now->GetStyleName(),
                        now->GetData());
    }

private:
    ZOxSceneDoc& m_document;
};

const ZOxDocumentPart s_usePart([](ZOxSceneDoc& document) { return std::make_unique<TextStyleUse>(document); });
} // namespace
