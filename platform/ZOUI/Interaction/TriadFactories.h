// The keys of the factories that make triads; see WAxTriad::MakeFromTriadFactory.
#pragma once

// Gathers wide-string keys as compile-time constants in a struct without state, so that callers
// name a key instead of spelling it: a mistyped name doesn't compile, while a mistyped text would
// go unnoticed until it is looked up. Each text equals its constant's name without the c_str
// prefix, capitals included, and the two should stay in step when a key is added.
struct WAxTriadFactories
{
    // These are arrays, so comparing one with a wchar_t pointer by == compares addresses; compare
    // the text, for instance as std::wstring. Being static constexpr members, they are inline and
    // need no definition in a source file.
    static constexpr wchar_t c_strDefault[] = L"Default";
    static constexpr wchar_t c_strCustom[] = L"Custom";
    static constexpr wchar_t c_strXAxisRotate[] = L"XAxisRotate";
    static constexpr wchar_t c_strYAxisRotate[] = L"YAxisRotate";
    static constexpr wchar_t c_strZAxisRotate[] = L"ZAxisRotate";
    static constexpr wchar_t c_strXAxisTranslate[] = L"XAxisTranslate";
    static constexpr wchar_t c_strYAxisTranslate[] = L"YAxisTranslate";
    static constexpr wchar_t c_strZAxisTranslate[] = L"ZAxisTranslate";
    static constexpr wchar_t c_strXYPlaneTranslate[] = L"XYPlaneTranslate";
    static constexpr wchar_t c_strYZPlaneTranslate[] = L"YZPlaneTranslate";
    static constexpr wchar_t c_strXZPlaneTranslate[] = L"XZPlaneTranslate";
    static constexpr wchar_t c_strXYPlaneTranslateAndRotate[] = L"XYPlaneTranslateAndRotate";
    static constexpr wchar_t c_strYZPlaneTranslateAndRotate[] = L"YZPlaneTranslateAndRotate";
    static constexpr wchar_t c_strXZPlaneTranslateAndRotate[] = L"XZPlaneTranslateAndRotate";
    static constexpr wchar_t c_str3DRotate[] = L"3DRotate";
    static constexpr wchar_t c_str3DTranslate[] = L"3DTranslate";
    static constexpr wchar_t c_str3DTranslateAndRotate[] = L"3DTranslateAndRotate";
    static constexpr wchar_t c_strLinearDraft[] = L"LinearDraft";
    static constexpr wchar_t c_strRevolve[] = L"Revolve";
    static constexpr wchar_t c_strHoleLinearPoint[] = L"HoleLinearPoint";
    static constexpr wchar_t c_strAlongEdgeTranslate[] = L"AlongEdgeTranslate";
    static constexpr wchar_t c_strAlongEdgesTranslateSphere[] = L"AlongEdgesTranslateSphere";
    static constexpr wchar_t c_strCurveEdgeRadius[] = L"CurveEdgeRadius";
    static constexpr wchar_t c_strHoleDiameter[] = L"HoleDiameter";
    static constexpr wchar_t c_strPullDirection[] = L"PullDirection";
    static constexpr wchar_t c_strDraft[] = L"Draft";
};
