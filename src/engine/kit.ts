/*
 * Gathers the display, text and ui classes in one record and passes each of them to registerClass
 * under its key. That happens once, when the module is first loaded, so importing it for this
 * effect alone is enough.
 */
import { registerClass } from './classes.ts';
import { Group } from './display/Group.ts';
import { Shape } from './display/Shape.ts';
import { BitmapLabel } from './text/BitmapLabel.ts';
import { Label } from './text/Label.ts';
import { TextInput } from './text/TextInput.ts';
import { Button } from './ui/Button.ts';
import { Component } from './ui/Component.ts';
import { Image } from './ui/Image.ts';
import { DataGroup, List } from './ui/List.ts';
import { ProgressBar } from './ui/ProgressBar.ts';
import { Scroller } from './ui/Scroller.ts';
import { TabBar } from './ui/TabBar.ts';
import { CheckBox, RadioButton, ToggleButton } from './ui/ToggleButton.ts';
import { ViewStack } from './ui/ViewStack.ts';

/** What skins are made of, by the names of their elements. */
export const kit = {
  BitmapLabel,
  Button,
  CheckBox,
  Component,
  DataGroup,
  Group,
  Image,
  Label,
  List,
  ProgressBar,
  RadioButton,
  Scroller,
  Shape,
  TabBar,
  TextInput,
  ToggleButton,
  ViewStack,
};

// The keys are the imported identifiers themselves, so renaming one above also changes the name it
// is registered under.
for (const [name, type] of Object.entries(kit)) registerClass(name, type);
