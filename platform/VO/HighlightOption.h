// How what is selected is drawn, in all views.
#pragma once

class QVxConfigureHighlightOption
{
public:
    // While a command shows how surfaces would look, only the edges of what is selected are coloured.
    static void SetNoShadedHighlighting(bool edgesOnly) { s_edgesOnly = edgesOnly; }
    static bool IsNoShadedHighlighting() { return s_edgesOnly; }

private:
    static inline bool s_edgesOnly = false;
};
