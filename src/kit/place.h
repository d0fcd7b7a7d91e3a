#pragma once

class QWidget;

// Puts a component into the place that its user keeps for it: it becomes a child of the place, fills the
// first cell of its grid layout, which is made when missing, and shows. Without a place it only leaves
// the old one. A place with another kind of layout keeps it.
void fill_place(QWidget *place, QWidget *component);
