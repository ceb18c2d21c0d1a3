/** For the `transitionend` around folding sections: one that has opened may lie below the screen's edge. */
export function reveal({ target, propertyName }: TransitionEvent) {
  if (propertyName === 'height' && target instanceof Element) target.scrollIntoView({ block: 'nearest' })
}
