#pragma once

#include "core/prompts.h"
#include "tests/support/mouse.h"

#include <QWidget>

#include <functional>

// The operator's hands. Fields are found by their caption ("宾客预存：") or object name, buttons by their caption.

// Types a text in place of what stands there; chooses it in a drop-down list.
void Type(QWidget &form, const QString &field, const QString &text);
void TypeInto(QWidget &field, const QString &text);
// Gives all that can be changed another value: this text, the next choice, the other state of a tick.
void ChangeEachField(const QWidget &form, const QString &text);
// A key where the focus is.
void Press(QWidget &form, Qt::Key key, Qt::KeyboardModifiers modifiers = Qt::NoModifier);

// The next boxes, in this order. One that nobody expected, or that never came, fails the test.
void ExpectBox(const QString &text, Answer answer = Answer::Yes);
// In this test the boxes are windows like any others.
void ShowRealBoxes();

// Runs `act` once a modal window of this kind is on the screen: to be called before what opens it.
// Every call serves one window. A window that stays open after it, or that nobody serves, is closed and fails the test.
void WhenModal(const QString &kind, std::function<bool(QWidget &window)> isIt,
               std::function<void(QWidget &window)> act);
template <class Form> void WhenShown(std::function<void(Form &form)> act)
{
    WhenModal(
        typeid(Form).name(), [](QWidget &window) { return dynamic_cast<Form *>(&window) != nullptr; },
        [act = std::move(act)](QWidget &window) { act(dynamic_cast<Form &>(window)); });
}

// A window that is larger than the screen fails the test. In this test, so does one that can't be made as small as
// this.
void LimitWindowsTo(QSize screen);

// Saves the widget as NAME.png when the environment variable PICTURES names a folder.
void SavePicture(QWidget &widget, const QString &name);

// The test program calls it once: from then on the hands look after every test.
void WatchTests();
