/*
 * Checks how the string class cuts, searches, compares and formats; in the first test the steps
 * build on what earlier ones left of the text.
 */
#include "MFC/String.h"

TEST(CString, CutsFindsAndReplaces)
{
    const CString text = L"  d0 = Length * 2  ";
    CString changed = text;
    changed.Trim();
    EXPECT_EQ(changed, L"d0 = Length * 2");
    EXPECT_EQ(changed.Left(2) + changed.Right(1) + changed.Mid(5, 6), L"d02Length");
    EXPECT_EQ(changed.Left(-1) + changed.Mid(99) + changed.Right(0), L"");
    EXPECT_EQ(changed.Find(L"Length"), 5);
    EXPECT_EQ(changed.Find(L'x'), -1);
    EXPECT_EQ(changed.ReverseFind(L' '), 13);
    EXPECT_EQ(changed.FindOneOf(L"*="), 3);
    EXPECT_EQ(changed.Replace(L" ", L""), 4);
    EXPECT_EQ(changed, L"d0=Length*2");
    EXPECT_EQ(changed.Replace(L"2", L"22"), 1) << "what was put in isn't replaced again";
    EXPECT_EQ(changed.Remove(L'2'), 2);
    // A position behind the end is taken as the end; the answer is the new length, 10 + 1.
    EXPECT_EQ(changed.Insert(99, L"!"), 11);
    EXPECT_EQ(changed.Delete(0, 3), 8);
    EXPECT_EQ(changed, L"Length*!");

    std::vector<std::wstring> tokens;
    int start = 0;
    // Runs of separators count as one, and start turns negative only with the call after the last
    // token, so "2" still gets in.
    for (CString token = text.Tokenize(L" =*", start); start >= 0; token = text.Tokenize(L" =*", start))
        tokens.push_back(token);
    EXPECT_EQ(tokens, (std::vector<std::wstring>{L"d0", L"Length", L"2"}));
}

TEST(CString, ComparesAsAsked)
{
    const CString text = L"édge10";
    EXPECT_EQ(text.CompareNoCase(L"ÉDGE10"), 0);
    EXPECT_NE(text.Compare(L"ÉDGE10"), 0);
    EXPECT_LT(CString(L"apple").Collate(L"Banana"), 0);
    // Compare goes by character codes, where 'a' comes after 'B'; Collate goes by the alphabet.
    EXPECT_GT(CString(L"apple").Compare(L"Banana"), 0);
    EXPECT_EQ(CString(L"apple").CollateNoCase(L"APPLE"), 0);
    EXPECT_NE(CString(L"apple").Collate(L"APPLE"), 0);
}

TEST(CString, FormatsItsOwnText)
{
    CString text = L"d";
    // The text is its own argument, so it must be read before it is overwritten.
    text.Format(L"%s%d: %s", text, 5, CString(L"10 mm"));
    text.AppendFormat(L" (%.1f)", 1.0);
    EXPECT_EQ(text, L"d5: 10 mm (1.0)");
}
