#pragma once

#include <QSaveFile>

// A file that is written as a whole or not at all, also on a full disk.
class WholeFile : public QSaveFile {
public:
    using QSaveFile::QSaveFile;

    // QSaveFile doesn't hear when the last bytes find no room, and would put an empty file in the old one's place.
    bool commit()
    {
        if (!flush()) cancelWriting();
        return QSaveFile::commit();
    }
};
