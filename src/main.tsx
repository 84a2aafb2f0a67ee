import './resources/base.css';
import './resources/controls.css';
import './resources/signin.css';
import { render } from 'preact';
import { launch } from './app/launch';
import { Boundary } from './controls/boundary';
import { CardStack } from './controls/card-stack';
import { Overlays } from './controls/overlays';
import { catchFailures, startAnew } from './data/failures';
import { viewport } from './shell/viewport';

catchFailures();
const page = document.createElement('main');
document.body.append(page);
render(
  <Boundary>
    <CardStack cards={viewport} />
    <Overlays />
  </Boundary>,
  page,
);
// Where the road to the main view ends early, there is no screen to stay on.
launch().catch(startAnew);
