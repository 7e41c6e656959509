/*
 * Checks that XML nested 50,000 levels deep is refused and leaves the element its old name, while
 * 500 levels are read.
 */
#include "JAxShared/XmlElement.h"

// Files of styles, materials and journals come from anybody.
TEST(XmlElement, IsNotReadWhenItNestsWithoutEnd)
{
    // Closes each level again, so that depth alone decides.
    const auto nest = [](size_t levels) {
        std::wstring text;
        for (size_t i = 0; i < levels; ++i)
            text += L"<a>";
        for (size_t i = 0; i < levels; ++i)
            text += L"</a>";
        return text;
    };
    KUxXmlElement element(L"before");
    EXPECT_FALSE(element.xml(nest(50'000)));
    EXPECT_EQ(element.GetName(), L"before");
    EXPECT_TRUE(element.xml(nest(500)));
    EXPECT_EQ(element.GetName(), L"a");
}
