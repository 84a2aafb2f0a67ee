import './resources/base.css';
import './resources/controls.css';
import './resources/signin.css';
import { render } from 'preact';
import { launch } from './app/launch';
import { CardStack } from './controls/card-stack';
import { Overlays } from './controls/overlays';
import { catchFailures } from './data/failures';
import { viewport } from './shell/viewport';

catchFailures();
const page = document.createElement('main');
document.body.append(page);
render(
  <>
    <CardStack cards={viewport} />
    <Overlays />
  </>,
  page,
);
void launch();
