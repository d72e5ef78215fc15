#pragma once

class QPoint;
class QWindow;

// While it lives, the hands send what a touch screen sends, in place of the clicks of a mouse.
class Fingers {
public:
    Fingers();
    ~Fingers();

    static void HoldUntilAMenuComes(QWindow &window, const QPoint &place);
};
