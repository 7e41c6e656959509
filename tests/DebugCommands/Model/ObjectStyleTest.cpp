/*
 * Builds the style report from selection sets made by hand, without a document or window. Drawn
 * plays a selection with or without a layer and wraps the layer style into a Layer when asked. The
 * same set grows from none to two selections, and the report is compared at each size.
 */
#include "DebugCommands/Model/ObjectStyleCmd.h"

#include "JAxShared/XmlElement.h"
#include "Ze/DimensionStyle.h"
#include "Ze/LayerStyleAbstract.h"
#include "tqu/Database.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {
class Layer : public ZExLayerStyleAbstract
{
public:
    explicit Layer(TQuRef<KUxLayerStyle> style) : m_style(std::move(style)) {}
    TQuRef<KUxLayerStyle> GetLayer() const override { return m_style; }

private:
    TQuRef<KUxLayerStyle> m_style;
};

class Drawn : public ZOxSelection
{
public:
    explicit Drawn(TQuRef<KUxLayerStyle> layer = {}) : m_layer(std::move(layer)) {}

    std::wstring GetTypeName() const override { return {}; }
    int32_t GetSelectionType() const override { return 0; }
    // Having no layer isn't an error: the pointer is left as it came and the result is still a
    // success.
    JAxResult GetLayer(SmartPtr<ZExLayerStyleAbstract>& layer) const override
    {
        if (m_layer)
            layer = MakeCounted<Layer>(m_layer);
        return {};
    }

private:
    TQuRef<KUxLayerStyle> m_layer;
};
} // namespace

TEST(ObjectStyle, NumbersTheSelectionsAndListsTheirLayers)
{
    TQuDatabase database;
    // The style has to live in a database, so it is added to the layer collection there.
    const auto style = TQuRefCast<KUxLayerStyle>(
        KUxStylesManager::Of(database).GetStylesCollection(KUxStylesManager::c_LayersCollection)->AddStyle(L"Axis"));
    ASSERT_TRUE(style);
    const auto set = MakeCounted<ZOxSelectionSet>();
    EXPECT_EQ(QVxDebugObjectStyleState::BuildReport(*set), L"");
    const std::wstring without = L"No layer attributes found.\r\n----------------------------\r\n"
                                 L"No style attributes found.\r\n\r\n";
    set->Add(MakeCounted<Drawn>());
    // A single selection gets no number. Only with the second one do both get headings, counted
    // from 1, and the first still reports that it has neither layer nor style.
    EXPECT_EQ(QVxDebugObjectStyleState::BuildReport(*set), L"****************************\r\n\r\n" + without);
    set->Add(MakeCounted<Drawn>(style));
    EXPECT_THAT(QVxDebugObjectStyleState::BuildReport(*set),
                AllOf(HasSubstr(L"selection #1\r\n----------------------------\r\n" + without),
                      HasSubstr(L"selection #2\r\n----------------------------\r\nLayer Name: Axis\r\nName: Axis\r\n"),
                      HasSubstr(L"\r\nVisible: 1\r\n")));
}
