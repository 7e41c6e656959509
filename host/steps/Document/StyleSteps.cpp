// Prints what a document has of hatch patterns and line types beside the standard ones, and changes and prints its
// named styles.
#include "steps/Document/StyleSteps.h"

#include "Application.h"
#include "JAx/Message.h"
#include "KU/DocumentStyles.h"
#include "QvSrv/Style/StyleRequests.h"
#include "Steps.h"
#include "Text.h"
#include "ZOSrv/SceneDoc.h"

#include <ostream>

namespace {

void PrintStyles(std::ostream& output, const ZOxSceneDoc& document)
{
    const TQuRef<KUxDocumentStyles> styles = KUxDocumentStyles::Of(document.GetTQuDb());
    if (!styles)
        return;
    for (const auto& [id, pattern] : styles->GetHatchPatterns())
        output << "pattern \"" << ToUtf8(pattern.Name()) << "\" id " << id << " lines " << pattern.PatternLines().size()
               << "\n";
    if (const std::vector<uint32_t>* offered = styles->GetOfferedHatches()) {
        output << "offered patterns";
        for (const uint32_t id : *offered)
            output << " " << id;
        output << "\n";
    }
    for (const auto& [id, type] : styles->GetLineTypes()) {
        output << "linetype \"" << ToUtf8(type.Name()) << "\" id " << id << " dashes";
        for (const double dash : type.LineTypePattern())
            output << " " << ToUtf8(FormatNumber(dash));
        output << "\n";
    }
}

// The kind is the name of the collection, as the user reads it: "Text".
ZOxStylesCollection& TakeCollection(Words& words, ZOxSceneDoc& document)
{
    const std::string kind = words.Next("kind");
    for (const KUxStyleClass* styleClass : KUxStyleClass::GetAll())
        if (ZOxStylesCollection::CaseInsensitiveCompare(JAxUtil::LoadJAxMessage(styleClass->title), FromUtf8(kind)) ==
            0)
            return *KUxStylesManager::Of(document.GetTQuDb()).GetStylesCollection(styleClass->collection);
    throw StepError("there are no styles called '" + kind + "'");
}

void ChangeStyle(Words& words, ZOxSceneDoc& document)
{
    const ZOxStylesCollection& collection = TakeCollection(words, document);
    const std::wstring name = FromUtf8(words.Next("name"));
    KUxStyleValues values;
    if (!words.AtEnd()) {
        const std::wstring field = FromUtf8(words.Next("field"));
        values[field] = FromUtf8(words.Rest());
    }
    const bool isNew = !collection.GetStyleByName(name);
    const auto request = MakeCounted<QVxStandardSubStyleRequestBase>(
        collection.GetInternalName(), isNew ? std::wstring() : name, isNew ? name : std::wstring(), values);
    Expect(document.ProcessChangeRequest(*request));
}

// - `style text Note Size 0.4`: gives a named style of the document a field; a style that isn't there is made, and the
//   document's standard doesn't offer it. Kinds are `text`, `layers`, `"object defaults"`, `standard`
// - `print styles KIND`: the named styles of the document, with those of the style library
const StepArea s_styleSteps([](Scenario& scenario, Application& application, const Folders&) {
    // Its fields are as files have them: whoever types has the editor of styles.
    scenario.AddForPlay("style", [&](Words& words) { ChangeStyle(words, NeedEditedDocument(application)); });
    scenario.AddPrint("model", [&](std::ostream& output) { PrintStyles(output, NeedEditedDocument(application)); });
});

} // namespace

void PrintNamedStyles(std::ostream& output, Words& words, ZOxSceneDoc& document)
{
    const ZOxStylesCollection& collection = TakeCollection(words, document);
    for (const TQuRef<ZOxStyle>& style : collection.GetAllStyles()) {
        output << Quote(style->GetStyleName());
        for (const auto& [name, value] : style->GetValues())
            if (!value.empty())
                output << " " << ToUtf8(name) << " " << ToUtf8(ZOxStyle::RepairStyleName(value)); // on one line
        output << (style->IsCached() ? "" : " (library)") << (collection.GetDefaultStyle() == style ? " (active)" : "")
               << "\n";
    }
}
