// As long as one exists, more documents are to change, such as the next size of a family. What others can't follow is
// told when all have changed, as far as it is still true.
#pragma once

class ZOxChangingTogether
{
public:
    ZOxChangingTogether();
    ZOxChangingTogether(const ZOxChangingTogether&) = delete;
    ZOxChangingTogether& operator=(const ZOxChangingTogether&) = delete;
    ~ZOxChangingTogether();
};
